// A reference that becomes empty when its object is gone. Only for the main thread.
#pragma once
#include <stdexcept>
#include <type_traits>
#include <unordered_map>
#include <unordered_set>
#include <utility>

#include "base/Object.h"

class RefBase {
public:
    explicit operator bool() const { return token && token->object; }

protected:
    RefBase() = default;
    RefBase(void* pointer, const Object* object) : pointer(pointer), token(object ? object->Token() : nullptr) {
        Hold();
    }
    RefBase(const RefBase& other) : pointer(other.pointer), token(other.token) { Hold(); }
    RefBase(RefBase&& other) noexcept : pointer(other.pointer), token(other.token) { Hold(); }
    RefBase& operator=(const RefBase& other) {
        if (token != other.token) {
            Release();
            token = other.token;
            if (token) token->users++;
        }
        pointer = other.pointer;
        return *this;
    }
    ~RefBase() {
        if (copies) copies->refs.erase(this);
        Release();
    }

    void* Pointer() const { return *this ? pointer : nullptr; }

private:
    friend class RefCopies;
    struct Copies {
        std::unordered_set<RefBase*> refs;
    };
    void Hold() {
        if (token) token->users++;
        if (copies) copies->refs.insert(this);
    }
    void Release() {
        if (token && --token->users == 0) delete token;
        token = nullptr;
    }

    void* pointer = nullptr;
    RefToken* token = nullptr;
    inline static Copies* copies = nullptr;
};

template <class T>
class Ref : public RefBase {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : RefBase(const_cast<std::remove_const_t<T>*>(object), object) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}

    T* Get() const { return static_cast<T*>(Pointer()); }
    T* operator->() const {
        T* object = Get();
        if (!object) throw std::logic_error("an empty Ref was used");
        return object;
    }
    T& operator*() const { return *operator->(); }
    operator T*() const { return Get(); }
};

// While a template is copied, this collects every Ref in the copies. PointTo then redirects those that refer to a part
// of the template to the same part of the copy.
class RefCopies {
public:
    RefCopies() : outer(std::exchange(RefBase::copies, &mine)) {}
    ~RefCopies() { RefBase::copies = outer; }
    RefCopies(const RefCopies&) = delete;

    void PointTo(const std::unordered_map<const Object*, Object*>& copyOf) {
        RefBase::copies = outer;
        for (RefBase* ref : mine.refs) {
            if (!*ref) continue;
            Object* old = ref->token->object;
            auto found = copyOf.find(old);
            if (found == copyOf.end()) continue;
            // Both objects have the same class, so the offset of what the Ref points to is the same.
            const auto distance = static_cast<char*>(ref->pointer) - reinterpret_cast<char*>(old);
            ref->Release();
            ref->pointer = reinterpret_cast<char*>(found->second) + distance;
            ref->token = found->second->Token();
            ref->token->users++;
        }
    }

private:
    RefBase::Copies mine;
    RefBase::Copies* outer;
};
