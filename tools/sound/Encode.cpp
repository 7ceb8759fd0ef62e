#include "Encode.h"

#include <algorithm>
#include <stdexcept>
#include <vorbis/vorbisenc.h>

std::vector<std::uint8_t> Encode(const Samples& samples, int channels, float quality) {
    std::vector<std::uint8_t> file;
    vorbis_info info;
    vorbis_comment comment;
    vorbis_dsp_state state;
    vorbis_block block;
    ogg_stream_state stream;
    vorbis_info_init(&info);
    if (vorbis_encode_init_vbr(&info, channels, sampleRate, quality) != 0)
        throw std::runtime_error("the sound can't be encoded");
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
