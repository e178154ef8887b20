using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Amberlea.Tests;

/// <summary>Draws a game's frame into a file without a window, so that any moment of a test can be looked at.</summary>
internal sealed class Snapshot(Runtime runtime)
{
    private readonly Dictionary<IAtlas, byte[][]> _textures = new(ReferenceEqualityComparer.Instance);
    private Vector4[] _pixels = [];
    private int _width;
    private int _height;

    public void Write(string file)
    {
        var list = runtime.Drawing.Draw();
        var background = runtime.Drawing.Background;
        (_width, _height) = ((int)runtime.Screen.Size.X, (int)runtime.Screen.Size.Y);
        _pixels = new Vector4[_width * _height];
        Array.Fill(_pixels, new(background.R, background.G, background.B, 1));
        foreach (var piece in list.Pieces)
        {
            var texture = TextureOf(piece.Atlas);
            var corners = list.Vertices.Slice(piece.FirstVertex, piece.VertexCount);
            for (var i = 0; i < corners.Length; i += 4)
            {
                Fill(piece, texture, corners[i], corners[i + 1], corners[i + 2]);
                Fill(piece, texture, corners[i], corners[i + 2], corners[i + 3]);
            }
        }

        var bytes = MemoryMarshal.Cast<Vector4, float>(_pixels).ToArray().Select(c => (byte)Math.Clamp((c * 255) + 0.5f, 0, 255)).ToArray();
        using var image = SKImage.FromPixelCopy(new(_width, _height, SKColorType.Rgba8888, SKAlphaType.Opaque), bytes);
        using var png = image.Encode();
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        File.WriteAllBytes(file, png.ToArray());
    }

    private static Vector4 Unpack(uint color) => new Vector4(color & 255, (color >> 8) & 255, (color >> 16) & 255, color >> 24) / 255;

    private static double Side(DrawVertex a, DrawVertex b, double x, double y) => ((a.X - x) * (b.Y - y)) - ((a.Y - y) * (b.X - x));

    private static Vector4 Sample(IAtlas atlas, byte[][] texture, int level, float u, float v)
    {
        var (width, height) = (PicturePageFile.SizeOfLevel(atlas.Width, level), PicturePageFile.SizeOfLevel(atlas.Height, level));
        var (x, y) = ((u * width) - 0.5f, (v * height) - 0.5f);
        var (left, top) = ((int)MathF.Floor(x), (int)MathF.Floor(y));
        return Vector4.Lerp(Row(top), Row(top + 1), y - top);

        Vector4 Row(int row) => Vector4.Lerp(At(left, row), At(left + 1, row), x - left);

        Vector4 At(int column, int row) =>
            Unpack(
                BitConverter.ToUInt32(texture[level], 4 * ((Math.Clamp(row, 0, height - 1) * width) + Math.Clamp(column, 0, width - 1))));
    }

    private void Fill(DrawPiece piece, byte[][]? texture, DrawVertex a, DrawVertex b, DrawVertex c)
    {
        var area = Side(a, b, c.X, c.Y);
        if (area == 0)
            return;

        var texels = Math.Abs(
            (((b.U - a.U) * (c.V - a.V)) - ((c.U - a.U) * (b.V - a.V))) * (piece.Atlas?.Width * piece.Atlas?.Height ?? 0));
        var level = texture is null || texels == 0 ? 0 : (int)Math.Clamp(Math.Log2(texels / Math.Abs(area)) / 2, 0, texture.Length - 1);
        var (colorA, colorB, colorC) = (Unpack(a.Color), Unpack(b.Color), Unpack(c.Color));
        var from = Vector2.Max(
            Vector2.Max(piece.Clip.Min, Vector2.Zero), Vector2.Min(new(a.X, a.Y), Vector2.Min(new(b.X, b.Y), new(c.X, c.Y))));
        var to = Vector2.Min(
            Vector2.Min(piece.Clip.Max, new(_width, _height)), Vector2.Max(new(a.X, a.Y), Vector2.Max(new(b.X, b.Y), new(c.X, c.Y))));
        for (var y = (int)from.Y; y < to.Y; y++)
        {
            for (var x = (int)from.X; x < to.X; x++)
            {
                // A hair off the pixel's centre, so that no pixel lies on an edge that two triangles share.
                var (atX, atY) = (x + 0.5003, y + 0.5001);
                var (ofA, ofB, ofC) = (
                    (float)(Side(b, c, atX, atY) / area), (float)(Side(c, a, atX, atY) / area), (float)(Side(a, b, atX, atY) / area));
                if (ofA < 0 || ofB < 0 || ofC < 0)
                    continue;

                var color = (colorA * ofA) + (colorB * ofB) + (colorC * ofC);
                if (texture is not null)
                    color *= Sample(
                        piece.Atlas!, texture, level, (a.U * ofA) + (b.U * ofB) + (c.U * ofC), (a.V * ofA) + (b.V * ofB) + (c.V * ofC));
                if (piece.Cover is { A: > 0 } cover)
                    color = Vector4.Lerp(color, new Vector4(cover.R, cover.G, cover.B, 1) * color.W, -a.Cover);
                ref var pixel = ref _pixels[((_height - 1 - y) * _width) + x];
                pixel = color + (pixel * (1 - color.W));
            }
        }
    }

    private byte[][]? TextureOf(IAtlas? atlas)
    {
        if (atlas is null || ReferenceEquals(atlas, PictureIndex.Missing.Page))
            return null;

        if (!_textures.TryGetValue(atlas, out var levels))
            _textures[atlas] = levels = atlas is PicturePage page ? PicturePageFile.Read(page) : [new byte[4 * atlas.Width * atlas.Height]];
        (atlas as GlyphAtlas)?.TakeNew((x, y, width, height, pixels) =>
        {
            for (var row = 0; row < height; row++)
                pixels.AsSpan(4 * row * width, 4 * width).CopyTo(levels[0].AsSpan(4 * (((y + row) * atlas.Width) + x)));
        });
        return levels;
    }
}
