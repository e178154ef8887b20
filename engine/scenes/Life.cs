/*
 * Keeps the lists of components that take part in frames, after-frames and focus changes, and
 * moves components and objects in and out of them. A component enters through SwitchedOn, is
 * started by RunStarts and is then listed only for the steps its class has code for. Those with an
 * after-frame step pass through RunFirstAfterFrames, which RunStarts has to precede, before
 * RunAfterFrames reaches them. Objects leave through Ending and RunEndings, while their components
 * stay listed until the next RunFrames sweeps them out.
 */
namespace Engine;

/// <summary>Carries all objects of one game through their steps.</summary>
internal sealed class Life
{
    private readonly List<Component> _frames = [];
    private readonly List<Component> _afterFrames = [];
    private readonly List<Component> _focuses = [];
    private readonly List<SceneObject> _ending = [];
    private List<Component> _starting = [];
    private List<Component> _newcomers = [];
    private bool _swept = true;

    public void SwitchedOn(Component component)
    {
        // A component that has started is already in its lists, so switching it on again must not
        // queue it.
        if (!component.IsStarted)
            _starting.Add(component);
        if (component is Drawable drawable)
            drawable.Object.Runtime.Drawing.Add(drawable);
    }

    public void Ending(SceneObject sceneObject) => _ending.Add(sceneObject);

    public void RunFrames(float delta)
    {
        Sweep();
        // Counting by index lets the list grow during a step, where a foreach would throw.
        for (var i = 0; i < _frames.Count; i++)
        {
            var component = _frames[i];
            if (!component.IsOn)
                continue;

            try
            {
                component.Frame(delta);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, component);
            }
        }
    }

    public void RunAfterFrames()
    {
        for (var i = 0; i < _afterFrames.Count; i++)
            RunAfterFrame(_afterFrames[i]);
    }

    /// <summary>Destroys what was asked to go.</summary>
    /// <returns>Whether there was anything.</returns>
    public bool RunEndings()
    {
        if (_ending.Count == 0)
            return false;

        // Working on a copy leaves _ending free for objects whose destruction is asked for during
        // these steps; the next call takes them.
        var ending = _ending.ToArray();
        _ending.Clear();
        var components = new List<Component>();
        foreach (var sceneObject in ending)
            sceneObject.CollectComponents(components);

        // Each pass covers the whole batch before the next begins: with A and B ending together, B
        // isn't yet marked gone while A.Destroy runs.
        foreach (var component in components)
            component.EndTokens();
        foreach (var component in components)
            component.Destroy();
        foreach (var component in components)
            component.MarkGone();
        foreach (var sceneObject in ending)
            sceneObject.MarkGone();

        _swept = false;
        return true;
    }

    /// <summary>Starts what is new and active.</summary>
    /// <returns>Whether there was anything.</returns>
    public bool RunStarts()
    {
        if (_starting.Count == 0)
            return false;

        var starting = _starting;
        // Components switched on during a Start land in the new list, so the loop isn't disturbed
        // and the next call starts them.
        _starting = [];
        foreach (var component in starting)
        {
            // What was added to something while that was being destroyed is gone before it could start.
            if (component is not { IsOn: true, IsStarted: false, Object.IsGone: false })
                continue;

            component.Start();
            if (component.Steps.Frames)
                _frames.Add(component);
            if (component.Steps.Focuses)
                _focuses.Add(component);
            // Not added to _afterFrames yet, as RunFirstAfterFrames does that along with the first
            // step.
            if (component.Steps.AfterFrames)
                _newcomers.Add(component);
        }

        return true;
    }

    /// <summary>Gives what started in this finishing its first after-frame step, so that it's drawn as it means to be.</summary>
    /// <returns>Whether there was anything.</returns>
    public bool RunFirstAfterFrames()
    {
        if (_newcomers.Count == 0)
            return false;

        var newcomers = _newcomers;
        _newcomers = [];
        foreach (var component in newcomers)
        {
            _afterFrames.Add(component);
            RunAfterFrame(component);
        }

        return true;
    }

    public void TellFocus(bool hasFocus) => Tell(c => c.Focus(hasFocus));

    public void TellPause(bool isPaused) => Tell(c => c.Pause(isPaused));

    private static void RunAfterFrame(Component component)
    {
        if (!component.IsOn)
            return;

        try
        {
            component.AfterFrame();
        }
        catch (Exception exception)
        {
            Log.Exception(exception, component);
        }
    }

    private void Tell(Action<Component> step)
    {
        // The copy lets a step change _focuses. Only gone components are skipped, so those
        // switched off are told too.
        foreach (var component in _focuses.ToArray())
        {
            if (component.IsGone)
                continue;

            try
            {
                step(component);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, component);
            }
        }
    }

    private void Sweep()
    {
        if (_swept)
            return;

        // Set back to false only by RunEndings, so frames without destruction skip the three
        // passes.
        _swept = true;
        _frames.RemoveAll(c => c.IsGone);
        _afterFrames.RemoveAll(c => c.IsGone);
        _focuses.RemoveAll(c => c.IsGone);
    }
}
