namespace Engine;

/// <summary>
/// A change that runs by itself once it is made, see <see cref="Tweens"/>. It ends by completing, by being killed or
/// with the object that it belongs to. Whoever waits for it goes on after each of these.
/// </summary>
public abstract class Tween
{
    private readonly Runtime _runtime;
    private readonly object _owner;
    private readonly Transform? _place;
    private Ease _ease;
    private float _overshoot = Eases.OVERSHOOT;
    private double _delay;
    private double _time;
    private int _runs = 1;
    private bool _backAndForth;
    private bool _began;
    private Action? _step;
    private Action? _completed;
    private Action? _ended;

    private protected Tween(object owner, Ease ease)
    {
        _owner = owner;
        _ease = ease;
        _place = (owner as IPlaced)?.Transform;
        _runtime = _place?.Object.Runtime ?? Runtime.Current;
        _runtime.Motion.Add(this);
    }

    /// <summary>It has ended, in whatever way.</summary>
    public bool IsOver { get; private set; }

    /// <summary>It ran to its end.</summary>
    public bool IsCompleted { get; private set; }

    internal bool IsNew { get; private set; } = true;

    internal bool IsUnscaled { get; private set; }

    internal bool IsPart { get; private set; }

    /// <summary>Seconds from the start of the delay to the end of the last run.</summary>
    internal double Length => _runs == 0 ? double.PositiveInfinity : _delay + (_runs * Duration);

    internal virtual bool IsOwnerGone => _place is { Object.IsEnding: true };

    /// <summary>Seconds of one run.</summary>
    private protected abstract double Duration { get; }

    /// <param name="overshoot">How far a back ease goes beyond its ends.</param>
    public Tween With(Ease ease, float overshoot = Eases.OVERSHOOT)
    {
        CheckNew();
        (_ease, _overshoot) = (ease, overshoot);
        return this;
    }

    /// <summary>Waits once before the first run. What it starts from is read after that.</summary>
    public Tween After(double seconds)
    {
        CheckNew();
        _delay = Math.Max(0, seconds);
        return this;
    }

    /// <param name="runs">How often it runs altogether.</param>
    /// <param name="backAndForth">Every second run goes back to the start.</param>
    public Tween Repeat(int runs, bool backAndForth = false)
    {
        CheckNew();
        (_runs, _backAndForth) = (Math.Max(1, runs), backAndForth);
        return this;
    }

    /// <inheritdoc cref="Repeat"/>
    public Tween RepeatForever(bool backAndForth = false)
    {
        CheckNew();
        (_runs, _backAndForth) = (0, backAndForth);
        return this;
    }

    /// <summary>Runs in real time, also while the game's own time stands still.</summary>
    public Tween Unscaled()
    {
        CheckNew();
        IsUnscaled = true;
        return this;
    }

    /// <summary>Calls this each time the value has been set.</summary>
    public Tween OnStep(Action step)
    {
        _step += step;
        return this;
    }

    /// <summary>Calls this when the tween has run to its end, and only then.</summary>
    public Tween OnCompleted(Action completed)
    {
        _completed += completed;
        return this;
    }

    /// <summary>Calls this when the tween ends, in whatever way.</summary>
    public Tween OnEnded(Action ended)
    {
        _ended += ended;
        return this;
    }

    /// <summary>Stops where it is.</summary>
    public void Kill()
    {
        if (!IsOver && !IsPart)
            End();
    }

    /// <summary>Jumps to the end and completes. One without an end completes its present run.</summary>
    public void Complete()
    {
        if (IsOver || IsPart)
            return;

        EnsureBegun();
        Place(1, _runs == 0 ? RunAt(_time - _delay) : _runs - 1, false);
        if (!IsOver)
            EndCompleted();
    }

    /// <summary>Waits until the tween is over; a killed one lets its waiters go on.</summary>
    public Task WaitAsync(CancellationToken token = default) => _runtime.Waits.Until(() => IsOver, token);

    internal bool BelongsTo(object thing) =>
        ReferenceEquals(_owner, thing)
            || (_place is not null && (ReferenceEquals(_place.Object, thing) || (Moves && ReferenceEquals(_place, thing))));

    /// <summary>Lives through a part of a frame. The first step only shows where it starts.</summary>
    internal void Advance(double seconds)
    {
        if (IsOwnerGone)
        {
            End();
            return;
        }

        if (IsNew)
            IsNew = false;
        else
            _time += seconds;

        Seek(_time, false);
        if (!IsOver && _time >= Length)
            EndCompleted();
    }

    /// <summary>Shows the state at a time since the start of the delay.</summary>
    /// <param name="isBack">Time runs back, as in every second run of a sequence that goes back and forth.</param>
    internal void Seek(double time, bool isBack)
    {
        var running = time - _delay;
        if (running < 0)
        {
            if (isBack)
                Rewind();
            return;
        }

        EnsureBegun();
        var run = RunAt(running);
        Place(Duration <= 0 ? 1 : Math.Min(1, (running / Duration) - run), run, isBack);
    }

    /// <summary>Goes back to where it started.</summary>
    internal virtual void Rewind()
    {
        if (_began)
            Show(0, 0, false);
    }

    /// <summary>Becomes part of a sequence, which runs it from now on.</summary>
    internal void BecomePart()
    {
        CheckNew();
        if (_runs == 0)
            throw new InvalidOperationException("A tween without an end can't be part of a sequence.");

        IsPart = true;
        FixDuration();
    }

    internal void CompletePart() => Call(_completed);

    internal void End()
    {
        if (IsOver)
            return;

        IsOver = true;
        EndParts();
        Call(_ended);
    }

    /// <summary>Whether killing the tweens of a transform ends this one: it changes the object's place.</summary>
    private protected virtual bool Moves => false;

    /// <summary>Reads what the tween starts from.</summary>
    private protected virtual void Begin()
    {
    }

    /// <summary>Settles the time of one run where it depends on the way.</summary>
    private protected virtual void FixDuration()
    {
    }

    /// <param name="progress">0 at the start, 1 at the end; some eases go beyond.</param>
    /// <param name="isBack">Progress falls.</param>
    private protected abstract void Show(float progress, int run, bool isBack);

    private protected virtual void EndParts()
    {
    }

    private protected void CheckNew()
    {
        if (!IsNew || IsPart)
            throw new InvalidOperationException("A tween can't be changed any more once it runs or belongs to a sequence.");
    }

    private static void Call(Action? callback)
    {
        try
        {
            callback?.Invoke();
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    private int RunAt(double running)
    {
        if (Duration <= 0)
            return Math.Max(0, _runs - 1);

        var run = (int)Math.Min(int.MaxValue - 1, Math.Max(0, running) / Duration);
        return _runs == 0 ? run : Math.Min(run, _runs - 1);
    }

    private void Place(double progress, int run, bool isBack)
    {
        var returns = _backAndForth && run % 2 == 1;
        Show(_ease.At((float)(returns ? 1 - progress : progress), _overshoot), run, returns != isBack);
        _step?.Invoke();
    }

    private void EnsureBegun()
    {
        if (_began)
            return;

        _began = true;
        Begin();
        if (!IsPart)
            FixDuration();
    }

    private void EndCompleted()
    {
        IsOver = IsCompleted = true;
        EndParts();
        Call(_completed);
        Call(_ended);
    }
}
