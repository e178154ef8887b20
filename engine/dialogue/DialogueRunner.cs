using System.Linq.Expressions;
using System.Reflection;

namespace Engine;

/// <summary>Plays scenes of a script: runs their commands and has their lines spoken by its views.</summary>
public sealed class DialogueRunner : Component
{
    private readonly Dictionary<string, Delegate> _commands = new(StringComparer.Ordinal);
    private readonly List<DialogueViewBase> _views = [];
    private CancellationTokenSource? _playing;

    /// <summary>A scene has run to its end, and every view knows. Not when it was stopped or the runner destroyed.</summary>
    public event Action? OnDialogueComplete;

    /// <summary>The scenes that it can play: all of the game's unless others are set.</summary>
    public DialogueScript Script
    {
        get => field ?? Object.Runtime.Dialogues;
        set;
    }

    public LineProvider? LineProvider { get; set; }

    public void AddView(DialogueViewBase view) => _views.Add(view);

    /// <summary>
    /// Says what a command does. The handler's parameters are texts, floats and bools; those with a default may be left
    /// out in the script. If it returns a <see cref="Task"/> or a <see cref="Routine"/>, the script waits for its end.
    /// </summary>
    public void AddCommandHandler(string name, Delegate handler)
    {
        foreach (var parameter in handler.Method.GetParameters())
        {
            if (parameter.ParameterType != typeof(string) && parameter.ParameterType != typeof(float)
                && parameter.ParameterType != typeof(bool))
                throw new ArgumentException($"The command {name} can't take a {parameter.ParameterType.Name}.", nameof(handler));
        }

        if (!_commands.TryAdd(name, handler))
            throw new ArgumentException($"There is a command {name} already.", nameof(name));
    }

    /// <summary>Says that an object's methods with a <see cref="ScriptCommandAttribute"/> do what these commands ask for.</summary>
    public void AddCommands(object controller)
    {
        foreach (var method in controller.GetType().GetMethods())
        {
            if (method.GetCustomAttribute<ScriptCommandAttribute>() is { } command)
                AddCommandHandler(
                    command.Name, method.CreateDelegate(
                        Expression.GetDelegateType([.. method.GetParameters().Select(p => p.ParameterType), method.ReturnType]),
                        controller));
        }
    }

    /// <summary>Plays a scene from its start. One that the script lacks is a warning and ends at once.</summary>
    public void StartDialogue(string scene)
    {
        Stop();
        var steps = Script.Find(scene)?.Steps;
        if (steps is null)
            Log.Warning($"No script has a scene \"{scene}\".");

        var playing = _playing = CancellationTokenSource.CreateLinkedTokenSource(Destroyed);
        PlayAsync(steps ?? [], playing.Token).Forget();
    }

    /// <summary>Breaks off without an end.</summary>
    public void Stop()
    {
        _playing?.Cancel();
        _playing = null;
    }

    protected override void OnDestroyed() => Stop();

    private async Task PlayAsync(IReadOnlyList<DialogueStep> steps, CancellationToken stopped)
    {
        foreach (var step in steps)
        {
            var done = step is DialogueCommand command ? RunAsync(command) : SayAsync((DialogueSpeech)step, stopped);
            await done.WaitAsync(stopped);
            stopped.ThrowIfCancellationRequested();

            // A step can end in the frame between the request to destroy the stage and its destruction.
            if (Object.IsEnding)
                return;
        }

        _playing = null;
        foreach (var view in ActiveViews())
            view.DialogueComplete();
        OnDialogueComplete?.Invoke();
    }

    private Task RunAsync(DialogueCommand command)
    {
        if (!_commands.TryGetValue(command.Name, out var handler))
            throw new FormatException($"{command.Place}: There is no command {command.Name}.");

        var arguments = command.ArgumentsFor(handler.Method);
        try
        {
            return handler.DynamicInvoke(arguments) switch
            {
                Task task => task,
                Routine routine => routine.WaitAsync(),
                _ => Task.CompletedTask,
            };
        }
        catch (TargetInvocationException wrapped) when (wrapped.InnerException is { } failure)
        {
            System.Runtime.ExceptionServices.ExceptionDispatchInfo.Throw(failure);
            throw;
        }
    }

    private async Task SayAsync(DialogueSpeech speech, CancellationToken stopped)
    {
        var line = LineProvider?.GetLocalizedLine(speech) ?? new(speech.LineID, speech.Text);
        var interrupted = new TaskCompletionSource();
        var views = ActiveViews();
        foreach (var view in views)
            view.RequestInterrupt = () => interrupted.TrySetResult();

        var shown = AllAsync(views, (view, done) => view.RunLine(line, done));
        await Task.WhenAny(shown, interrupted.Task).WaitAsync(stopped);
        foreach (var view in views)
            view.RequestInterrupt = null;

        if (!shown.IsCompleted)
            await AllAsync(views, (view, done) => view.InterruptLine(line, done)).WaitAsync(stopped);
        await AllAsync(views, (view, done) => view.DismissLine(done)).WaitAsync(stopped);
    }

    private DialogueViewBase[] ActiveViews() => [.. _views.Where(v => v.IsOn)];

    /// <summary>Ends when every view has reported.</summary>
    private static Task AllAsync(DialogueViewBase[] views, Action<DialogueViewBase, Action> call)
    {
        var all = new TaskCompletionSource();
        var open = views.ToHashSet();
        foreach (var view in views)
        {
            call(view, () =>
            {
                if (open.Remove(view) && open.Count == 0)
                    all.TrySetResult();
            });
        }

        return views.Length == 0 ? Task.CompletedTask : all.Task;
    }
}
