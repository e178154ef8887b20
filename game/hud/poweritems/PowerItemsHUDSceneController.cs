namespace Amberlea.HUD;

/// <summary>Owns the strip of power items, and tells which of them the player has in hand.</summary>
public sealed class PowerItemsHUDSceneController() : HUDSceneController("PowerItemsHUDScene")
{
    public delegate void OnPowerItemSelectionChangedHandler(ID itemID);

    public event OnPowerItemSelectionChangedHandler? OnPowerItemSelected;

    public event OnPowerItemSelectionChangedHandler? OnPowerItemUnselected;

    /// <summary>From the press on its slot until it is let go, or until its dragged copy has gone.</summary>
    public ID? CurrentlySelectedPowerItem { get; private set; }

    public void PowerItemSelected(ID itemID)
    {
        CurrentlySelectedPowerItem = itemID;
        OnPowerItemSelected?.Invoke(itemID);
    }

    public void PowerItemUnselected(ID itemID)
    {
        CurrentlySelectedPowerItem = null;
        OnPowerItemUnselected?.Invoke(itemID);
    }

    /// <summary>Forgets the selection without telling anybody.</summary>
    public void ClearPowerItemSelection() => CurrentlySelectedPowerItem = null;
}
