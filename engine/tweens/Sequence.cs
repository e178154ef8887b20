namespace Engine;

/// <summary>Runs tweens after and beside each other, with pauses and calls between them. It can be eased and repeated as a whole.</summary>
public sealed class Sequence : Tween
{
    private readonly List<Part> _parts = [];
    private double _length;
    private double _lastStart;
    private int _run;
    private bool _isBack;

    internal Sequence(object owner)
        : base(owner, Ease.Linear)
    {
    }

    internal override bool IsOwnerGone => base.IsOwnerGone || AreAllPartsGone();

    private protected override double Duration => _length;

    /// <summary>Runs a tween after everything so far.</summary>
    public Sequence Append(Tween tween) => Insert(_length, tween);

    /// <summary>Runs a tween together with the one put in last.</summary>
    public Sequence Join(Tween tween) => Insert(_lastStart, tween);

    /// <summary>Runs a tween from a time on, in seconds since the sequence began.</summary>
    public Sequence Insert(double at, Tween tween)
    {
        CheckNew();
        tween.BecomePart();
        _lastStart = at;
        Add(new(at, at + tween.Length, tween, null));
        return this;
    }

    /// <summary>Waits after everything so far.</summary>
    public Sequence Interval(double seconds)
    {
        CheckNew();
        _lastStart = _length;
        _length += Math.Max(0, seconds);
        return this;
    }

    /// <summary>Calls something after everything so far, once in each run.</summary>
    public Sequence Call(Action call) => CallAt(_length, call);

    /// <summary>Calls something at a time in seconds since the sequence began, once in each run.</summary>
    public Sequence CallAt(double at, Action call)
    {
        CheckNew();
        Add(new(at, at, null, call));
        return this;
    }

    internal override void Rewind()
    {
        for (var i = _parts.Count - 1; i >= 0; i--)
        {
            _parts[i].Tween?.Rewind();
            _parts[i].IsDone = false;
        }

        (_run, _isBack) = (0, false);
    }

    private protected override void Show(float progress, int run, bool isBack)
    {
        if (run != _run)
            Play(_isBack ? 0 : _length, _isBack);
        if (isBack != _isBack)
            _parts.ForEach(static p => p.IsDone = false);
        else if (run != _run)
            Rewind();

        (_run, _isBack) = (run, isBack);
        Play(Math.Clamp(progress, 0, 1) * _length, isBack);
    }

    private protected override void EndParts()
    {
        foreach (var part in _parts)
            part.Tween?.End();
    }

    private void Play(double time, bool isBack)
    {
        for (var i = 0; i < _parts.Count && !IsOver; i++)
        {
            var part = _parts[isBack ? _parts.Count - 1 - i : i];
            if (part.IsDone || (isBack ? time > part.End : time < part.Start))
                continue;

            part.IsDone = isBack ? time <= part.Start : time >= part.End;
            part.Call?.Invoke();
            if (part.Tween is not { IsOwnerGone: false } tween)
                continue;

            tween.Seek(Math.Clamp(time - part.Start, 0, tween.Length), isBack);
            if (part.IsDone && !isBack)
                tween.CompletePart();
        }
    }

    private void Add(Part part)
    {
        var at = _parts.FindLastIndex(p => p.Start <= part.Start) + 1;
        _parts.Insert(at, part);
        _length = Math.Max(_length, part.End);
    }

    private bool AreAllPartsGone()
    {
        var any = false;
        foreach (var part in _parts)
        {
            if (part.Tween is not { } tween)
                continue;

            if (!tween.IsOwnerGone)
                return false;

            any = true;
        }

        return any;
    }

    private sealed class Part(double start, double end, Tween? tween, Action? call)
    {
        public double Start => start;

        public double End => end;

        public Tween? Tween => tween;

        public Action? Call => call;

        public bool IsDone { get; set; }
    }
}
