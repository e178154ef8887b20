namespace Engine;

/// <summary>A widget that the player can use, unless it or a group above it refuses.</summary>
public abstract class Control : Component
{
    private bool _interactable = true;
    private bool _wasUsable = true;

    public bool Interactable
    {
        get => _interactable;
        set
        {
            _interactable = value;
            if (IsStarted)
                ShowUsable();
        }
    }

    public bool IsUsable
    {
        get
        {
            if (!IsOn || !_interactable)
                return false;

            for (var above = Object; above is not null; above = above.Parent)
            {
                if (above.Get<Group>() is { IsOn: true, Interactable: false })
                    return false;
            }

            return true;
        }
    }

    protected override void OnStart() => ShowUsable();

    protected override void OnFrame(float delta) => ShowUsable();

    /// <summary>The widget can be used from now on, or no longer.</summary>
    protected virtual void OnUsableChanged(bool usable)
    {
    }

    private void ShowUsable()
    {
        if (!IsOn || IsUsable == _wasUsable)
            return;

        _wasUsable = !_wasUsable;
        OnUsableChanged(_wasUsable);
    }
}
