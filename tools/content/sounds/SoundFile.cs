using System.Globalization;
using System.Text.RegularExpressions;
using Engine;
using OggVorbisEncoder;

namespace Amberlea.ContentBuild.Sounds;

/// <summary>Packs a finished sound as Ogg Vorbis. Its true length and loudness stand in the file's own remarks.</summary>
internal static partial class SoundFile
{
    private const float QUALITY = .4f;

    /// <summary>Silent frames in front: the format needs as many to get going and gives none of them back.</summary>
    private const int LEAD_IN = 1024;

    /// <summary>Frames behind the end, in a loop those of its beginning, so that the last ones come out as they went in.</summary>
    private const int LEAD_OUT = 64;

    private const int PORTION = 16384;

    public static void Write(string path, Mix mix, int frames, bool isLoop)
    {
        var sides = new[] { Framed(mix.Left, frames, isLoop), Framed(mix.Right, frames, isLoop) };
        var info = VorbisInfo.InitVariableBitRate(2, Sound.RATE, QUALITY);
        var remarks = new Comments();
        remarks.AddTag("SOUND", string.Create(CultureInfo.InvariantCulture, $"{frames} {mix.Measure():F1};"));
        var pages = new OggStream(1);
        pages.PacketIn(HeaderPacketBuilder.BuildInfoPacket(info));
        pages.PacketIn(HeaderPacketBuilder.BuildCommentsPacket(remarks));
        pages.PacketIn(HeaderPacketBuilder.BuildBooksPacket(info));

        using var output = File.Create(path);
        Flush(force: true);
        var encoder = ProcessingState.Create(info);
        for (var at = 0; at < sides[0].Length; at += PORTION)
        {
            encoder.WriteData(sides, Math.Min(PORTION, sides[0].Length - at), at);
            Encode();
        }

        encoder.WriteEndOfStream();
        Encode();
        Flush(force: true);

        void Encode()
        {
            while (!pages.Finished && encoder.PacketOut(out var packet))
            {
                pages.PacketIn(packet);
                Flush(force: false);
            }
        }

        void Flush(bool force)
        {
            while (pages.PageOut(out var page, force))
            {
                output.Write(page.Header);
                output.Write(page.Body);
            }
        }
    }

    /// <summary>What <see cref="Write"/> remarked about a file.</summary>
    public static Sound Read(string key, string path)
    {
        using var file = File.OpenRead(path);
        var head = new byte[1024];
        var length = file.ReadAtLeast(head, head.Length, throwOnEndOfStream: false);
        var remark = Remark().Match(System.Text.Encoding.Latin1.GetString(head, 0, length));
        return new(
            key,
            path,
            int.Parse(remark.Groups[1].Value, CultureInfo.InvariantCulture),
            float.Parse(remark.Groups[2].Value, CultureInfo.InvariantCulture));
    }

    private static float[] Framed(float[] side, int frames, bool isLoop)
    {
        var framed = new float[LEAD_IN + frames + LEAD_OUT];
        side.AsSpan(0, frames).CopyTo(framed.AsSpan(LEAD_IN));
        if (isLoop)
            side.AsSpan(0, LEAD_OUT).CopyTo(framed.AsSpan(LEAD_IN + frames));
        return framed;
    }

    [GeneratedRegex(@"SOUND=(\d+) (-?[\d.]+);")]
    private static partial Regex Remark();
}
