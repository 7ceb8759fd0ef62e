#include "features/pets/PetLooks.h"

#include "base/EnumNames.h"
#include "base/Files.h"
#include "base/Text.h"
#include "base/Turn.h"
#include "base/WordValues.h"
#include "client/audio/SoundType.h"
#include "client/looks/Lines.h"
#include "engine/draw/OptionalSprite.h"
#include "engine/scene/Node.h"
#include "model/data/PetConfigData.h"

using Pose = AIPetAnimationNames;

namespace {
constexpr int kinds = int(AIPetType::END_OF_ENUM), sizes = 3, poses = int(Pose::END_OF_THE_ENUM);
constexpr float pixel = 0.01f;
constexpr Vector2 middle{16, 32};  // of a picture: the point on the ground, from the upper left corner
constexpr std::size_t slots = 6;   // for colours; the one after them is for parts with their own colours

struct Picture {
    std::array<std::array<const Sprite*, slots + 1>, sizes> sprites{};
};
struct Piece {
    std::string name;
    int picture = -1;
    Vector2 place;
    bool isDark = false, movesWithHead = false;
};
struct Frame {
    Vector2 move, stretch{1, 1};
    float turn = 0;
    int picture = -1, ticks = 1;
    bool glides = false;
    std::optional<SoundType> sound;
};
struct Line {
    std::string piece;
    int ticks = 0;
    std::vector<Frame> frames;

    // The frame at that time, and the progress towards the next one.
    std::pair<const Frame*, float> At(float tick) const {
        float left = std::fmod(tick, float(ticks));
        for (const Frame& each : frames) {
            if (left < float(each.ticks)) return {&each, each.glides ? left / float(each.ticks) : 0};
            left -= float(each.ticks);
        }
        return {&frames.back(), 0};
    }
    const Frame& After(const Frame& frame) const { return &frame == &frames.back() ? frames.front() : *(&frame + 1); }
};
struct Movement {
    float rate = 0;  // ticks a second
    int ticks = 1, stance = 0;
    std::vector<Line> lines;
    const Line* Find(std::string_view piece) const {
        const auto found = std::ranges::find(lines, piece, &Line::piece);
        return found == lines.end() ? nullptr : &*found;
    }
};
struct Kind {
    std::array<float, sizes> scale{1, 1, 1};
    std::map<std::string, int, std::less<>> pictureNumbers;
    std::vector<Picture> pictures;
    std::map<std::string, Vector2, std::less<>> joints;
    std::map<std::string, std::vector<Piece>, std::less<>> stances;
    std::array<Movement, poses> movements;
};
std::array<Kind, kinds> all;

int PictureOf(AIPetType type, const std::string& name) {
    Kind& kind = all[std::size_t(type)];
    const auto [found, isNew] = kind.pictureNumbers.emplace(name, int(kind.pictures.size()));
    if (!isNew) return found->second;
    Picture& picture = kind.pictures.emplace_back();
    bool isThere = false;
    for (int size = 0; size < sizes; size++) {
        const std::string path = fmt::format("pets/{}{}{}", NameOf(type), name, size + 1);
        auto& sprites = picture.sprites[std::size_t(size)];
        for (std::size_t slot = 0; slot < slots; slot++)
            sprites[slot] = Sprites::FindOptional(fmt::format("{}.{}", path, char('a' + slot)));
        sprites[slots] = Sprites::FindOptional(path);
        isThere |= std::ranges::any_of(sprites, [](const Sprite* each) { return each != nullptr; });
    }
    if (!isThere) throw std::runtime_error("no picture shows the piece \"" + name + "\"");
    return found->second;
}

class Reader {
public:
    void Read(std::string_view line, bool isIndented) {
        if (isIndented) return ReadMovement(line);
        const std::vector<std::string> words = WordsOf(line);
        if (words[0] == "kind") {
            Kind& kind = all[std::size_t(Known<AIPetType>(words.at(1)))];
            for (std::size_t i = 0; i < sizes; i++) kind.scale[i] = NumberIn(words.at(i + 2)) / 100;
        } else if (words[0] == "joint") {
            all[std::size_t(Known<AIPetType>(words.at(1)))].joints[words.at(2)] = {NumberIn(words.at(3)),
                                                                                   NumberIn(words.at(4))};
        } else if (words[0] == "stance") {
            ReadStance(Known<AIPetType>(words.at(1)), words.at(2), line.substr(line.find(':') + 1));
        } else {
            ReadHeading(words);
        }
    }

private:
    std::vector<std::pair<AIPetType, Pose>> heading;  // what the following lines move

    void ReadStance(AIPetType type, const std::string& name, std::string_view pieces) {
        auto& stance = all[std::size_t(type)].stances[name];
        for (const std::string& text : Split(pieces, ',')) {
            const std::vector<std::string> words = WordsOf(text);
            const std::size_t equals = words.at(0).find('=');
            Piece piece{words[0].substr(0, equals)};
            piece.picture = PictureOf(type, equals == std::string::npos ? words[0] : words[0].substr(equals + 1));
            std::vector<float> numbers;
            for (std::size_t i = 1; i < words.size(); i++)
                if (words[i] == "dark")
                    piece.isDark = true;
                else if (words[i] == "head")
                    piece.movesWithHead = true;
                else
                    numbers.push_back(NumberIn(words[i]));
            if (numbers.size() >= 2) piece.place = {numbers[0], numbers[1]};
            stance.push_back(piece);
        }
    }

    void ReadHeading(const std::vector<std::string>& words) {
        std::vector<Pose> names;
        std::vector<AIPetType> types;
        float rate = 0;
        for (const std::string& word : words)
            if (const auto pose = Named<Pose>(word))
                names.push_back(*pose);
            else if (const auto type = Named<AIPetType>(word))
                types.push_back(*type);
            else
                rate = NumberIn(word);
        if (types.empty()) types = {AIPetType::Dog, AIPetType::Cat, AIPetType::Slime};
        heading.clear();
        for (const AIPetType type : types)
            for (const Pose pose : names) {
                all[std::size_t(type)].movements[std::size_t(pose)] = {.rate = rate};
                heading.emplace_back(type, pose);
            }
    }

    void ReadMovement(std::string_view text) {
        text = Trim(text);
        const std::string piece(text.substr(0, text.find(' ')));
        for (const auto& [type, pose] : heading) {
            Line line{piece};
            for (const std::string& frame : Split(text.substr(piece.size()), '|'))
                line.frames.push_back(ReadFrame(type, frame));
            for (const Frame& frame : line.frames) line.ticks += frame.ticks;
            Movement& movement = all[std::size_t(type)].movements[std::size_t(pose)];
            movement.ticks = std::max(movement.ticks, line.ticks);
            movement.lines.push_back(std::move(line));
        }
    }

    static Frame ReadFrame(AIPetType type, const std::string& text) {
        Frame frame;
        for (const std::string& word : WordsOf(text)) {
            const auto number = [&] { return NumberIn(std::string_view(word).substr(1)); };
            if (word.starts_with("sound="))
                frame.sound = Known<SoundType>(word.substr(6));
            else if (word == "~")
                frame.glides = true;
            else if (word[0] == '=')
                frame.picture = PictureOf(type, word.substr(1));
            else if (word[0] == 'x')
                frame.move.x = number();
            else if (word[0] == 'y')
                frame.move.y = number();
            else if (word[0] == 'r')
                frame.turn = number();
            else if (word[0] == 'w')
                frame.stretch.x = number() / 100;
            else if (word[0] == 'h')
                frame.stretch.y = number() / 100;
            else if (word[0] == '*')
                frame.ticks = std::max(1, int(number()));
            else if (word != ".")
                throw std::runtime_error("\"" + word + "\" is unknown");
        }
        return frame;
    }
};

const Kind& KindOf(AIPetType type) {
    static const bool isRead = [] {
        for (const std::string& problem : PetLooks::Read(ReadTextFile(AssetPath("looks/pets.txt")).value_or("")))
            LogError("{}", problem);
        return true;
    }();
    return all[isRead && type > AIPetType::None && type < AIPetType::END_OF_ENUM ? std::size_t(type) : 1];
}
const Movement& MovementOf(const Kind& kind, Pose pose) {
    const auto number = std::size_t(pose);
    const Movement* found = number < poses ? &kind.movements[number] : nullptr;
    return found && found->rate > 0 ? *found : kind.movements[std::size_t(Pose::Stand_Neutral)];
}
const std::vector<Piece>* StanceOf(const Kind& kind, Pose pose) {
    const bool sits = pose >= Pose::Sit_Angry1 && pose <= Pose::Sit_Happy2;
    const bool lies = pose == Pose::Sleep || (pose >= Pose::LieDown && pose <= Pose::LieDown_Happy);
    const auto found = kind.stances.find(lies ? "LieDown" : sits ? "Sit" : "Stand");
    return found == kind.stances.end() ? nullptr : &found->second;
}

// The position of a piece's picture. Converts points, in pixels from the picture's upper left corner, to scene units
// from the pet's feet.
struct Lie {
    Vector2 move, stretch{1, 1}, joint = middle;
    float turn = 0;

    Vector2 Point(Vector2 p) const {
        const Vector2 arm = (p - joint) * Vector2{1, -1} * stretch;  // y points upwards from here on
        return (Turned(arm, Toward(turn)) + (joint - middle) * Vector2{1, -1} + move) * pixel;
    }
};
Vector2 Whole(Vector2 p) { return {std::round(p.x), std::round(p.y)}; }
Lie LieAt(const Line* line, float tick, float scale) {
    Lie lie;
    if (!line) return lie;
    const auto [frame, part] = line->At(tick);
    const Frame& next = part > 0 ? line->After(*frame) : *frame;
    lie.move = Whole(Lerp(frame->move, next.move, part) * scale);
    lie.turn = Lerp(frame->turn, next.turn, part);
    lie.stretch = Lerp(frame->stretch, next.stretch, part);
    return lie;
}
}  // namespace

std::vector<std::string> PetLooks::Read(const std::string& text) {
    all = {};
    std::vector<std::string> problems;
    Reader reader;
    ReadLines(text, "pets.txt", [&](std::string_view line, bool isIndented) {
        try {
            reader.Read(line, isIndented);
        } catch (const std::exception& error) {
            problems.push_back(fmt::format("pets.txt: {}: {}", Trim(line), error.what()));
        }
    });
    return problems;
}

PetLooks::Coat PetLooks::CoatOf(AIPetType kind, const PetState& pet) {
    // A little darker than the palette, so that even the brightest colours can be shaded.
    constexpr float shade = 0.8f;
    Coat coat{.kind = kind};
    const int level = PetConfigData::GetExperienceLevel(pet.experienceAmount);
    coat.size = level >= PetConfigData::largePetLevel ? 2 : level >= PetConfigData::mediumPetLevel ? 1 : 0;
    const std::int32_t chosen[] = {pet.baseColor,     pet.section1Color, pet.section2Color,
                                   pet.section3Color, pet.section4Color, pet.section5Color};
    for (std::size_t i = 0; i < slots; i++) {
        const Color color = PetConfigData::GetPetColor(kind, chosen[i]);
        const float factor = PetConfigData::GetPetColorMultiplier(kind, chosen[i]) * shade;
        coat.paint[i] = {std::min(1.f, color.r * factor), std::min(1.f, color.g * factor),
                         std::min(1.f, color.b * factor)};
    }
    return coat;
}

float PetLooks::Height(const Coat& coat) { return 30 * KindOf(coat.kind).scale[std::size_t(coat.size)] * pixel; }

float PetLooks::Length(AIPetType kind, Pose pose) {
    const Movement& movement = MovementOf(KindOf(kind), pose);
    return movement.rate > 0 ? float(movement.ticks) / movement.rate : 1;
}

std::optional<SoundType> PetLooks::SoundBetween(AIPetType kind, Pose pose, float from, float to) {
    const Movement& movement = MovementOf(KindOf(kind), pose);
    for (const Line& line : movement.lines) {
        int begin = 0;
        for (const Frame& frame : line.frames) {
            const float at = std::fmod(to * movement.rate, float(line.ticks)) - float(begin);
            if (frame.sound && at >= 0 && at <= (to - from) * movement.rate) return frame.sound;
            begin += frame.ticks;
        }
    }
    return std::nullopt;
}

// --- The picture

namespace {
class Picturing {
public:
    Picturing(DrawList& list, const Affine& place, SortKey key, const PetLooks::Coat& coat,
              const PetLooks::Moment& moment)
        : list(list),
          place(place),
          key(key),
          coat(coat),
          moment(moment),
          kind(KindOf(coat.kind)),
          movement(MovementOf(kind, moment.pose)),
          size(std::size_t(coat.size)),
          scale(kind.scale[size]),
          tick(moment.seconds * movement.rate) {}

    void DrawPieces(const std::vector<Piece>& stance) const {
        const Lie whole = LieAt(movement.Find("All"), tick, scale);
        const auto head = std::ranges::find(stance, "Head", &Piece::name);
        const Vector2 headPlace = head == stance.end() ? Vector2{} : head->place;
        for (const Piece& piece : stance) {
            Lie lie = piece.movesWithHead ? LieOf("Head") : LieOf(piece.name);
            lie.move += whole.move + Whole((piece.movesWithHead ? headPlace + piece.place : piece.place) * scale);
            Draw(PictureNow(piece), lie, piece.isDark ? 0.72f : 1);
        }
    }
    void DrawIce() const {
        static const std::array<const Sprite*, sizes> ice{Sprites::Find("pets/Ice1"), Sprites::Find("pets/Ice2"),
                                                          Sprites::Find("pets/Ice3")};
        const Sprite* sprite = ice[size];
        if (!sprite) return;
        const Vector2 extent = sprite->SizeInUnits();
        list.Add({.corner = place.Point({-extent.x / 2, 0}),
                  .right = place.Direction({extent.x, 0}),
                  .up = place.Direction({0, extent.y}),
                  .part = sprite->place,
                  .page = sprite->page},
                 key);
    }

private:
    Lie LieOf(std::string_view piece) const {
        Lie lie = LieAt(movement.Find(piece), tick, scale);
        if (const auto joint = kind.joints.find(piece); joint != kind.joints.end())
            lie.joint = middle + (joint->second - middle) * scale;
        return lie;
    }
    int PictureNow(const Piece& piece) const {
        const Line* line = movement.Find(piece.name);
        const Frame* frame = line ? line->At(tick).first : nullptr;
        const int picture = frame && frame->picture >= 0 ? frame->picture : piece.picture;
        const bool isShut = moment.isBlinking && piece.name == "Eyes" && picture == piece.picture;
        return isShut ? kind.pictureNumbers.find("Shut")->second : picture;
    }
    // In layers, one for each colour of the coat.
    void Draw(int picture, const Lie& lie, float shade) const {
        const Vector2 way{moment.looksLeft ? -1.f : 1.f, 1};
        const auto& sprites = kind.pictures[std::size_t(picture)].sprites[size];
        for (std::size_t slot = 0; slot <= slots; slot++) {
            const Sprite* sprite = sprites[slot];
            if (!sprite) continue;
            const Color paint = slot < slots ? coat.paint[slot] : Color::white;
            const auto corner = [&](Vector2 p) { return place.Point(lie.Point(p) * way); };
            const Vector2 from = corner({0, sprite->size.y}), right = corner(sprite->size), up = corner({0, 0});
            list.Add({.corner = from,
                      .right = right - from,
                      .up = up - from,
                      .part = sprite->place,
                      .page = sprite->page,
                      .tint = {paint.r * shade, paint.g * shade, paint.b * shade}},
                     key);
        }
    }

    DrawList& list;
    const Affine& place;
    SortKey key;
    const PetLooks::Coat& coat;
    const PetLooks::Moment& moment;
    const Kind& kind;
    const Movement& movement;
    std::size_t size;
    float scale, tick;
};
}  // namespace

void PetLooks::Draw(DrawList& list, const Affine& place, SortKey key, const Coat& coat, const Moment& moment) {
    const std::vector<Piece>* stance = StanceOf(KindOf(coat.kind), moment.pose);
    if (!stance) return;
    const Picturing picture(list, place, key, coat, moment);
    picture.DrawPieces(*stance);
    if (moment.pose == Pose::Freeze) picture.DrawIce();
}
