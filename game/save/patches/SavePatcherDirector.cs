namespace Amberlea.Save;

/// <summary>Runs the steps that lie between a save's form and the present one, oldest first.</summary>
public class SavePatcherDirector<TGameData>(Lazy<IReadOnlyList<ISavePatcher<TGameData>>> patchers) : IGlobalRestartable
{
    private readonly List<string> _patchMessageKeys = [];

    /// <summary>What the player is to be told about the steps that ran.</summary>
    public IReadOnlyList<string> PatchMessageKeys => _patchMessageKeys;

    /// <param name="setCurrentSaveVersion">Hears after each step which form the save has now.</param>
    public void ApplyPatches(TGameData gameData, int saveVersion, int targetVersion, Action<int> setCurrentSaveVersion)
    {
        var due = patchers.Value.Where(patcher => patcher.Version > saveVersion && patcher.Version <= targetVersion).ToList();
        if (due.Find(patcher => patcher is SaveNuker) is { } nuker)
        {
            Apply(nuker, targetVersion);
            return;
        }

        foreach (var patcher in due.OrderBy(patcher => patcher.Version))
            Apply(patcher, patcher.Version);

        void Apply(ISavePatcher<TGameData> patcher, int version)
        {
            patcher.ApplyPatch(gameData);
            setCurrentSaveVersion(version);
            if (patcher.MessageKey is { } key)
                _patchMessageKeys.Add(key);
        }
    }

    public void Restart() => _patchMessageKeys.Clear();
}
