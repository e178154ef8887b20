/*
 * Draws a list as batches of quads. Draw sets the frame's device state, gathers the corners of
 * successive pieces in one buffer and keeps their shared texture, clip and cover in fields. When
 * one of these changes, the buffer overflows or the list ends, Flush sends the batch with the
 * effect that suits those fields. Nothing tests depth, so later pieces paint over earlier ones and
 * the list's order must be kept.
 */
using System.Runtime.InteropServices;
using Engine;
using Microsoft.Xna.Framework.Graphics;
using XnaColor = Microsoft.Xna.Framework.Color;
using XnaMatrix = Microsoft.Xna.Framework.Matrix;
using XnaRectangle = Microsoft.Xna.Framework.Rectangle;

namespace Amberlea.Desktop;

/// <summary>Draws a frame's list with as few calls to the graphics card as its order allows.</summary>
internal sealed class Renderer : IDisposable
{
    /// <summary>
    /// Four corners a quad make 16383 quads, and the highest index, 65531, still fits into 16 bits.
    /// </summary>
    private const int MOST_CORNERS = 65532;

    private static readonly RasterizerState _clipped = new() { CullMode = CullMode.None, ScissorTestEnable = true };

    private readonly GraphicsDevice _device;
    private readonly SpriteEffect _textured;
    private readonly BasicEffect _covering;

    /// <summary>Plain fills cover the window several times over, and without a graphics card sampling is most of a pixel's cost.</summary>
    private readonly BasicEffect _untextured;
    private readonly SamplerState _sampler;
    private readonly short[] _corners = new short[MOST_CORNERS / 4 * 6];
    private VertexPositionColorTexture[] _vertices = new VertexPositionColorTexture[4096];
    private int _count;
    private Texture2D? _texture;
    private Rect _clip;
    private Color _cover;

    public Renderer(GraphicsDevice device)
    {
        _device = device;
        Textures = new(device);
        _sampler = new()
        {
            // Blending two mip levels hides their change during a zoom, but costs a third of the frame without a graphics card.
            Filter = IsSoftware(device.Adapter) ? TextureFilter.LinearMipPoint : TextureFilter.Linear,
            AddressU = TextureAddressMode.Clamp,
            AddressV = TextureAddressMode.Clamp,
            MipMapLevelOfDetailBias = -0.5f,
        };
        _textured = new(device);
        _untextured = new(device) { VertexColorEnabled = true };
        // Fog serves as the cover: it is nothing at z = 0 and full at z = -1, so each corner's
        // depth says how far its colour gives way to the cover's.
        _covering = new(device) { TextureEnabled = true, VertexColorEnabled = true, FogEnabled = true, FogStart = 0, FogEnd = 1 };
        // Every batch shares these indices; the second quad gets 4, 5, 6, 4, 6, 7. Past 32767 the
        // short turns negative, but the card reads the same bits unsigned.
        for (int i = 0, corner = 0; i < _corners.Length; i += 6, corner += 4)
        {
            ReadOnlySpan<int> quarter = [0, 1, 2, 0, 2, 3];
            for (var j = 0; j < 6; j++)
                _corners[i + j] = (short)(corner + quarter[j]);
        }
    }

    public Textures Textures { get; }

    /// <summary>How often the last frame called the graphics card.</summary>
    public int Calls { get; private set; }

    public void Draw(DrawList list, Color background)
    {
        Calls = 0;
        var viewport = _device.Viewport;
        _device.Clear(new XnaColor(background.R, background.G, background.B));
        _device.BlendState = BlendState.AlphaBlend;
        _device.DepthStencilState = DepthStencilState.None;
        _device.RasterizerState = _clipped;

        // The list counts y from below, the window from above.
        _textured.TransformMatrix = XnaMatrix.CreateScale(1, -1, 1) * XnaMatrix.CreateTranslation(0, viewport.Height, 0);
        _covering.Projection = XnaMatrix.CreateOrthographicOffCenter(0, viewport.Width, 0, viewport.Height, -1, 2);
        _untextured.Projection = _covering.Projection;

        // Reinterprets the memory without converting it, so DrawVertex must match the framework's
        // vertex in field order and size.
        var vertices = MemoryMarshal.Cast<DrawVertex, VertexPositionColorTexture>(list.Vertices);
        foreach (ref readonly var piece in list.Pieces)
        {
            // A page that is still loading has no texture; its pieces are left out of this frame.
            if (Textures.Of(piece.Atlas) is not { } texture)
                continue;

            // Flush reads the fields, so the old batch must go out before they change.
            if (_count > 0 && (texture != _texture || piece.Clip != _clip || piece.Cover != _cover))
                Flush(viewport);
            (_texture, _clip, _cover) = (texture, piece.Clip, piece.Cover);

            var from = vertices.Slice(piece.FirstVertex, piece.VertexCount);
            // Doubles from 4096 up to the limit. Each size is a multiple of four, so a piece made
            // of whole quads is never split inside one.
            while (_count + from.Length > _vertices.Length && _vertices.Length < MOST_CORNERS)
                Array.Resize(ref _vertices, Math.Min(_vertices.Length * 2, MOST_CORNERS));
            while (!from.IsEmpty)
            {
                var fitting = Math.Min(from.Length, _vertices.Length - _count);
                from[..fitting].CopyTo(_vertices.AsSpan(_count));
                _count += fitting;
                from = from[fitting..];
                if (!from.IsEmpty)
                    Flush(viewport);
            }
        }

        Flush(viewport);
    }

    public void Dispose()
    {
        Textures.Dispose();
        _textured.Dispose();
        _covering.Dispose();
        _untextured.Dispose();
        _sampler.Dispose();
    }

    private static bool IsSoftware(GraphicsAdapter adapter) => adapter.Description.Contains("llvmpipe", StringComparison.Ordinal);

    private void Flush(Viewport viewport)
    {
        if (_count == 0)
            return;

        // Rounds outwards to whole pixels and flips y: in a window 720 high, a clip from 10.5 to
        // 100.2 becomes top 619 and height 91.
        var left = (int)MathF.Floor(_clip.X);
        var top = viewport.Height - (int)MathF.Ceiling(_clip.Top);
        _device.ScissorRectangle = new XnaRectangle(
            left, top, (int)MathF.Ceiling(_clip.Right) - left, viewport.Height - (int)MathF.Floor(_clip.Y) - top);
        if (_cover.A > 0)
        {
            _covering.FogColor = new(_cover.R, _cover.G, _cover.B);
            _covering.Texture = _texture;
            _covering.CurrentTechnique.Passes[0].Apply();
        }
        else if (_texture == Textures.Of(atlas: null))
        {
            _untextured.CurrentTechnique.Passes[0].Apply();
        }
        else
        {
            _textured.CurrentTechnique.Passes[0].Apply();
            // Bound after Apply, which may itself set texture and sampler slots.
            _device.Textures[0] = _texture;
        }

        _device.SamplerStates[0] = _sampler;
        // Four corners make two triangles, hence half the count.
        _device.DrawUserIndexedPrimitives(PrimitiveType.TriangleList, _vertices, 0, _count, _corners, 0, _count / 2);
        _count = 0;
        Calls++;
    }
}
