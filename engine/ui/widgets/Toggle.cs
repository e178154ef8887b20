namespace Engine;

/// <summary>Stands for yes or no and changes with each tap.</summary>
public class Toggle : Control
{
    private bool _isChecked;

    public event Action<bool>? OnChanged;

    /// <summary>Is there while the answer is yes.</summary>
    public SceneObject? Mark { get; init; }

    public bool IsChecked
    {
        get => _isChecked;
        set
        {
            if (_isChecked == value)
                return;

            _isChecked = value;
            Show();
            OnChanged?.Invoke(value);
        }
    }

    protected override void OnCreated() => Show();

    protected override void OnTapped()
    {
        if (IsUsable && !Object.Runtime.Input.IsDoubleClick)
            IsChecked = !IsChecked;
    }

    private void Show()
    {
        if (Mark is not null)
            Mark.Active = _isChecked;
    }
}
