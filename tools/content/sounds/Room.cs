namespace Amberlea.ContentBuild.Sounds;

/// <summary>A small room with wooden walls: a few early echoes, then eight paths that feed one another. High notes fade first.</summary>
internal sealed class Room(double seconds)
{
    private static readonly int[] PATHS = [887, 1031, 1201, 1361, 1523, 1693, 1867, 2053];
    private static readonly int[] ECHOES = [307, 419, 613, 761, 997, 1249];
    private static readonly int[] BLUR = [149, 211, 337, 431];

    private readonly float[][] _paths = [.. PATHS.Select(n => new float[n])];
    private readonly float[][] _blur = [.. BLUR.Select(n => new float[n])];
    private readonly float[] _early = new float[2048];
    private readonly double[] _keep = [.. PATHS.Select(n => Math.Pow(10, -3.0 * n / (seconds * Units.RATE)))];
    private readonly double[] _wall = new double[8];
    private readonly double[] _now = new double[8];
    private readonly Filter _floor = new(170, .6);
    private readonly Filter _wood = new(4200, .6);
    private int _time;

    public (float Left, float Right) Answer(double x)
    {
        x = _wood.Low(_floor.High(x));
        _early[_time & 2047] = (float)x;
        double left = 0, right = 0;
        for (var i = 0; i < ECHOES.Length; i++)
        {
            var echo = _early[(_time - ECHOES[i]) & 2047] * (.5 - (.055 * i));
            if (i % 2 == 0)
                left += echo;
            else
                right += echo;
        }

        // Blurs each tone, so that no single echo sticks out.
        for (var i = 0; i < _blur.Length; i++)
        {
            ref var cell = ref _blur[i][_time % BLUR[i]];
            double old = cell;
            cell = (float)(x + (old * .6));
            x = old - (cell * .6);
        }

        for (var i = 0; i < 8; i++)
        {
            double y = _paths[i][_time % PATHS[i]];
            _wall[i] += (y - _wall[i]) * .42; // wood swallows the high notes
            _now[i] = _wall[i] * _keep[i];
            if (i % 2 == 0)
                left += _now[i] * (i % 4 == 0 ? .5 : -.5);
            else
                right += _now[i] * (i % 4 == 1 ? .5 : -.5);
        }

        // Everything reaches every path.
        for (var half = 1; half < 8; half *= 2)
            for (var i = 0; i < 8; i++)
                if ((i & half) == 0)
                    (_now[i], _now[i + half]) = (_now[i] + _now[i + half], _now[i] - _now[i + half]);
        for (var i = 0; i < 8; i++)
            _paths[i][_time % PATHS[i]] = (float)((_now[i] * .35355) + (x * .5));
        _time++;
        return ((float)left, (float)right);
    }
}
