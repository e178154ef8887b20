namespace Engine;

/// <summary>Moves all tweens of one game, the oldest first, so that the youngest has the last word on a value.</summary>
internal sealed class Motion
{
    private readonly List<Tween> _tweens = [];
    private int _begun;

    public void Add(Tween tween) => _tweens.Add(tween);

    public void Step(double gameSeconds, double unscaledSeconds)
    {
        for (var i = 0; i < _tweens.Count; i++)
            Advance(_tweens[i], gameSeconds, unscaledSeconds);
        Sweep();
    }

    /// <summary>Shows the first values of tweens made since the last step.</summary>
    /// <returns>Whether there were any.</returns>
    public bool Begin()
    {
        if (_begun == _tweens.Count)
            return false;

        for (var i = _begun; i < _tweens.Count; i++)
            Advance(_tweens[i], 0, 0);
        Sweep();
        return true;
    }

    public void Kill(object owner, bool complete)
    {
        var count = _tweens.Count;
        for (var i = 0; i < count && i < _tweens.Count; i++)
        {
            var tween = _tweens[i];
            if (tween.IsOver || !tween.BelongsTo(owner))
                continue;

            if (complete)
                tween.Complete();
            else
                tween.Kill();
        }
    }

    private static void Advance(Tween tween, double gameSeconds, double unscaledSeconds)
    {
        if (tween.IsOver || tween.IsPart)
            return;

        try
        {
            tween.Advance(tween.IsUnscaled ? unscaledSeconds : gameSeconds);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            tween.End();
        }
    }

    private void Sweep()
    {
        _tweens.RemoveAll(static t => t.IsOver || t.IsPart);
        _begun = _tweens.Count;
    }
}
