using Engine;

namespace Amberlea.Desktop.Audio;

/// <summary>One voice on its way to the ear: follows its gain without clicks.</summary>
internal sealed class Track(SoundSource source, Voice voice) : IDisposable
{
    /// <summary>Three milliseconds. More would take the edge off the first note.</summary>
    private const int FADE = 2 * 3 * Sound.RATE / 1000;

    private readonly float[] _portion = new float[1024];
    private bool _hasBegun;
    private float _left;
    private float _right;

    /// <summary>What the game wants of it now.</summary>
    public Voice Voice { get; set; } = voice;

    /// <summary>The game no longer lists it.</summary>
    public bool IsForgotten { get; set; }

    /// <summary>Nothing more will be heard of it.</summary>
    public bool IsOver => IsForgotten && (source.HasEnded || (Gain == 0 && _left == 0 && _right == 0));

    private float Gain => Voice.IsPaused || (IsForgotten && Voice.IsLoop) ? 0 : Voice.Gain;

    public void AddTo(Span<float> stereo)
    {
        var (gain, pan) = (Gain, Voice.Pan);
        var (left, right) = (gain * Math.Min(1, 1 - pan), gain * Math.Min(1, 1 + pan));
        if (!_hasBegun)
            (_left, _right) = (left, right);
        if (Voice.IsPaused && _left == 0 && _right == 0)
            return;

        var (stepLeft, stepRight) = ((left - _left) * 2 / stereo.Length, (right - _right) * 2 / stereo.Length);
        for (var at = 0; at < stereo.Length;)
        {
            var count = source.Read(_portion.AsSpan(0, Math.Min(_portion.Length, stereo.Length - at)));
            if (count == 0)
                break;

            // A loop begins in the middle of what rings on from before.
            for (var i = 0; !_hasBegun && Voice.IsLoop && i < Math.Min(FADE, count); i++)
                _portion[i] *= (float)i / FADE;
            _hasBegun = true;
            for (var i = 0; i < count; i += 2)
            {
                stereo[at++] += _portion[i] * _left;
                stereo[at++] += _portion[i + 1] * _right;
                _left += stepLeft;
                _right += stepRight;
            }
        }

        (_left, _right) = (left, right);
    }

    public void Dispose() => (source as IDisposable)?.Dispose();
}
