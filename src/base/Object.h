// The root of everything that a Ref can point to: scene nodes, components, records that own callbacks.
#pragma once

class Object;

// Shared by all Refs to one object. It outlives the object, so that they notice its end.
struct RefToken {
    Object* object;
    int users;
};

class Object {
public:
    Object() = default;
    Object(const Object&) {}
    Object& operator=(const Object&) { return *this; }
    virtual ~Object() {
        Expire();
        if (token && --token->users == 0) delete token;
    }

protected:
    // Empties every Ref to this object, even those made later. The engine calls it when an object is destroyed, before
    // its memory is freed.
    void Expire() {
        if (token) token->object = nullptr;
    }

private:
    friend class RefBase;
    friend class RefCopies;
    RefToken* Token() const {
        if (!token) token = new RefToken{const_cast<Object*>(this), 1};
        return token;
    }
    mutable RefToken* token = nullptr;
};
