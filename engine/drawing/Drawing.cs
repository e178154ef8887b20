using System.Numerics;

namespace Engine;

/// <summary>Gathers the picture of a frame from all drawables of one game.</summary>
public sealed class Drawing(Screen screen, Fonts fonts)
{
    private readonly List<Drawable> _drawables = [];
    private readonly List<Camera> _cameras = [];

    /// <summary>What the last frame showed.</summary>
    public DrawList List { get; } = new();

    public DebugLines DebugLines { get; } = new();

    /// <summary>The camera through which the world is seen: the youngest main one that is on.</summary>
    public Camera? MainCamera => _cameras.FindLast(c => c.IsMain) ?? _cameras.LastOrDefault();

    /// <summary>Behind everything.</summary>
    public Color Background { get; set; } = Color.Black;

    internal bool HasGroups { get; set; }

    /// <summary>Puts the picture together as everything stands now, sorted.</summary>
    public DrawList Draw()
    {
        fonts.Tidy();
        List.Clear(screen.Size);
        var camera = MainCamera;
        List.WorldView = camera?.View ?? Matrix3x2.Identity;
        var seen = camera?.Pixels ?? new(Vector2.Zero, screen.Size);
        var kept = 0;
        for (var i = 0; i < _drawables.Count; i++)
        {
            var drawable = _drawables[i];
            if (!drawable.IsOn)
            {
                drawable.IsListed = false;
                continue;
            }

            _drawables[kept++] = drawable;
            List.Clip = drawable is WorldDrawable ? seen : new(Vector2.Zero, screen.Size);
            try
            {
                drawable.Draw(List);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, drawable);
            }
        }

        _drawables.RemoveRange(kept, _drawables.Count - kept);
        List.Clip = seen;
        DebugLines.Draw(List);
        List.Sort();
        return List;
    }

    internal void Add(Drawable drawable)
    {
        if (drawable.IsListed)
            return;

        drawable.IsListed = true;
        _drawables.Add(drawable);
    }

    internal void Add(Camera camera) => _cameras.Add(camera);

    internal void Remove(Camera camera) => _cameras.Remove(camera);
}
