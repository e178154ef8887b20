using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A corner as the graphics card takes it.</summary>
/// <param name="X">Pixels from the window's left edge.</param>
/// <param name="Y">Pixels from its lower edge.</param>
/// <param name="Cover">How far the piece's <see cref="DrawPiece.Cover"/> hides the texture's own colours, from 0 to -1.</param>
/// <param name="Color">See <see cref="Engine.Color.Premultiplied"/>.</param>
/// <param name="U">The place on the atlas from 0 at the left to 1.</param>
/// <param name="V">The same from the top.</param>
[StructLayout(LayoutKind.Sequential)]
public readonly record struct DrawVertex(float X, float Y, float Cover, uint Color, float U, float V);

/// <summary>Four-cornered pieces that share a texture and a clip, in the order in which they are drawn.</summary>
/// <param name="Atlas">Nothing for plain colour.</param>
/// <param name="Clip">Pixels outside stay as they are.</param>
/// <param name="Cover">A flat colour that replaces the texture's as far as the corners say.</param>
public readonly record struct DrawPiece(IAtlas? Atlas, Rect Clip, Color Cover, int FirstVertex, int VertexCount);
