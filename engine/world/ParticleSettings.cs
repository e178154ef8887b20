using System.Numerics;

namespace Engine;

/// <summary>A number drawn anew for each particle.</summary>
public readonly record struct Spread(float Least, float Most)
{
    public static implicit operator Spread(float value) => new(value, value);

    public float Pick(IRandom random) => Least == Most ? Least : random.Range(Least, Most);
}

/// <summary>Many particles at one moment.</summary>
/// <param name="At">Seconds after the start.</param>
public readonly record struct Burst(float At, int Count);

/// <summary>How an effect looks: what it sends out, from where, and what becomes of it.</summary>
public sealed record ParticleSettings
{
    /// <summary>One is drawn for each particle.</summary>
    public required IReadOnlyList<Picture> Pictures { get; init; }

    /// <summary>How long particles are sent out.</summary>
    public float Seconds { get; init; } = 1;

    /// <summary>Begins anew after its time, until it's stopped.</summary>
    public bool Loops { get; init; }

    /// <summary>Particles a second.</summary>
    public float Rate { get; init; }

    public IReadOnlyList<Burst> Bursts { get; init; } = [];

    /// <summary>How long a particle lives.</summary>
    public Spread Lifetime { get; init; } = 1;

    /// <summary>They begin somewhere in this area about the object's place.</summary>
    public Vector2 Area { get; init; }

    /// <summary>The middle of the directions in which they leave, in degrees from the right, counter-clockwise.</summary>
    public float Direction { get; init; } = 90;

    /// <summary>How far directions spread about the middle, both sides together.</summary>
    public float Fan { get; init; } = 360;

    public Spread Speed { get; init; } = 1;

    /// <summary>Units a second that the speed gains each second.</summary>
    public Vector2 Pull { get; init; }

    /// <summary>The share of the speed that the air takes each second.</summary>
    public float Drag { get; init; }

    /// <summary>Sideways floating: how far, in units.</summary>
    public float Drift { get; init; }

    /// <summary>Against the picture's own size.</summary>
    public Spread Size { get; init; } = 1;

    /// <summary>The size over a particle's life, as evenly spaced shares.</summary>
    public IReadOnlyList<float> SizeOverLife { get; init; } = [1];

    /// <summary>The colour over a particle's life, evenly spaced.</summary>
    public IReadOnlyList<Color> ColorOverLife { get; init; } = [Color.White, Color.White.WithAlpha(0)];

    public Spread Turn { get; init; }

    /// <summary>Degrees a second.</summary>
    public Spread Spin { get; init; }

    /// <summary>Particles move with the object instead of staying where they were sent out.</summary>
    public bool MovesAlong { get; init; }

    /// <summary>Adds light instead of covering what lies behind.</summary>
    public bool Glows { get; init; }
}
