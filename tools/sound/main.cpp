// Makes the game's sounds from the recipes in assets/sounds:
//     sound RECIPES OUTPUT
// clips.txt has effects, tunes.txt music; both become Ogg Vorbis files.
#include <cstdio>
#include <filesystem>
#include <vorbis/vorbisenc.h>

#include "Tune.h"
#include "base/Files.h"
#include "base/Text.h"

namespace {
std::vector<std::uint8_t> Encode(const Samples& samples, int channels) {
    std::vector<std::uint8_t> file;
    vorbis_info info;
    vorbis_comment comment;
    vorbis_dsp_state state;
    vorbis_block block;
    ogg_stream_state stream;
    vorbis_info_init(&info);
    if (vorbis_encode_init_vbr(&info, channels, sampleRate, 0.4f) != 0)
        throw std::runtime_error("it cannot be encoded");
    vorbis_comment_init(&comment);
    vorbis_analysis_init(&state, &info);
    vorbis_block_init(&state, &block);
    ogg_stream_init(&stream, 1);
    const auto write = [&](int (*take)(ogg_stream_state*, ogg_page*)) {
        for (ogg_page page; take(&stream, &page);) {
            file.insert(file.end(), page.header, page.header + page.header_len);
            file.insert(file.end(), page.body, page.body + page.body_len);
        }
    };
    ogg_packet head, comments, code;
    vorbis_analysis_headerout(&state, &comment, &head, &comments, &code);
    for (ogg_packet* packet : {&head, &comments, &code}) ogg_stream_packetin(&stream, packet);
    write(ogg_stream_flush);
    const std::size_t frames = samples.size() / std::size_t(channels);
    for (std::size_t at = 0; at <= frames;) {
        const std::size_t count = std::min<std::size_t>(4096, frames - at);
        float** buffer = vorbis_analysis_buffer(&state, int(std::max<std::size_t>(count, 1)));
        for (std::size_t i = 0; i < count; i++)
            for (int channel = 0; channel < channels; channel++)
                buffer[channel][i] = samples[(at + i) * std::size_t(channels) + std::size_t(channel)];
        vorbis_analysis_wrote(&state, int(count));  // 0 ends the stream
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            for (ogg_packet packet; vorbis_bitrate_flushpacket(&state, &packet);) ogg_stream_packetin(&stream, &packet);
        }
        write(ogg_stream_pageout);
        if (count == 0) break;
        at += count;
    }
    write(ogg_stream_flush);
    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    return file;
}

void Save(const std::filesystem::path& file, Samples samples, int channels, float loudness) {
    Level(samples, loudness);
    std::filesystem::create_directories(file.parent_path());
    if (!WriteFile(file, Encode(samples, channels))) throw std::runtime_error(file.string() + " cannot be written");
}

// "NAME : LAYER | LAYER"; of "step_wood 1..5" come five that differ a little.
void MakeClip(const std::string& line, const std::filesystem::path& output) {
    const std::size_t colon = line.find(" : ");
    if (colon == std::string::npos) throw std::runtime_error("a clip without a sound");
    std::string name(Trim(line.substr(0, colon)));
    int count = 0;
    if (const std::size_t many = name.find(" 1.."); many != std::string::npos)
        count = std::stoi(name.substr(many + 4)), name.resize(many);
    for (int i = 1; i <= std::max(count, 1); i++) {
        const std::string file = count ? name + std::to_string(i) : name;
        std::mt19937 random(std::uint32_t(std::hash<std::string>()(file)));
        Samples samples;
        for (const std::string& part : Split(line.substr(colon + 3), '|')) {
            Layer layer = ReadLayer(part);
            if (count) Vary(layer, random);
            Add(layer, samples, random);
        }
        Save(output / "SFX" / (file + ".ogg"), std::move(samples), 1, 0.2f);
    }
}

void MakeAll(const std::filesystem::path& recipes, const std::filesystem::path& output) {
    for (const std::string& line : Split(ReadTextFile(recipes / "clips.txt").value_or(""), '\n'))
        if (!Trim(line).empty() && line[0] != '#') MakeClip(line, output);
    std::vector<Tune> tunes;
    for (const std::string& line : Split(ReadTextFile(recipes / "tunes.txt").value_or(""), '\n')) {
        if (Trim(line).empty() || line[0] == '#') continue;
        if (line[0] == ' ') {
            tunes.at(tunes.size() - 1).parts.emplace_back(Trim(line));
            continue;
        }
        const std::size_t last = line.rfind(' ');  // before the speed
        tunes.push_back({line.substr(5, last - 5), std::stof(line.substr(last)), {}});
    }
    for (const Tune& tune : tunes) Save(output / "Music" / (tune.name + ".ogg"), tune.Play(), 2, 0.12f);
}
}  // namespace

int main(int count, char** arguments) {
    if (count != 3) return std::fprintf(stderr, "usage: sound RECIPES OUTPUT\n"), 2;
    try {
        MakeAll(arguments[1], arguments[2]);
        return 0;
    } catch (const std::exception& error) {
        return std::fprintf(stderr, "sound: %s\n", error.what()), 1;
    }
}
