namespace Amberlea.ContentBuild.Sounds;

/// <summary>A two-pole filter that can be retuned while it runs.</summary>
internal sealed class Filter(double hertz, double narrowness)
{
    private double _tuning = Math.Tan(Math.PI * Math.Min(hertz, 18000) / Units.RATE);
    private double _first;
    private double _second;

    public void Tune(double hertz) => _tuning = Math.Tan(Math.PI * Math.Clamp(hertz, 20, 18000) / Units.RATE);

    public double Band(double x) => Run(x).Band / narrowness;

    public double Low(double x) => Run(x).Low;

    public double High(double x)
    {
        var (band, low) = Run(x);
        return x - (band / narrowness) - low;
    }

    private (double Band, double Low) Run(double x)
    {
        var band = (_first + (_tuning * (x - _second))) / (1 + (_tuning * (_tuning + (1 / narrowness))));
        var low = _second + (_tuning * band);
        (_first, _second) = ((2 * band) - _first, (2 * low) - _second);
        return (band, low);
    }
}
