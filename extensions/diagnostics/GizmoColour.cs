using Engine;

namespace Quillon.Extensions;

/// <summary>Gives debug lines a colour as long as the block lasts that it stands in.</summary>
public sealed class GizmoColour : IDisposable
{
    private readonly DebugLines _lines = Runtime.Current.Drawing.DebugLines;
    private readonly Color _previousColour;

    public GizmoColour(Color colour) => (_previousColour, _lines.Colour) = (_lines.Colour, colour);

    public void Dispose() => _lines.Colour = _previousColour;
}
