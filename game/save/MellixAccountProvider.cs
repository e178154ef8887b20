using Amberlea.App;
using Gatewise.ServerData;
using Hubline;
using Quillon.Keystrand.Log;

namespace Amberlea.Save;

/// <summary>The player's account with its save, which is brought up to the present form when it's loaded.</summary>
public sealed class MellixAccountProvider(
    MellixGameData gameData,
    AccountServices services,
    ServerConstants constants,
    MellixSavePatcherDirector savePatcherDirector) : AccountProvider<MellixGameData, MellixPublicData>(gameData, services)
{
    private const int MOST_SAVES_OF_A_BEGINNER = 99;
    private const int LEVEL_WITH_A_GROWN_GARDEN = 5;

    private int _loadedLevel;

    /// <summary>What others may know of the player. It is sent with every save.</summary>
    public MellixPublicData PublicData
    {
        get
        {
            var game = GetLocalUserData().userGame!;
            if (game.@public is null)
            {
                CLog.Log("The player's game has no public data yet, so it gets new ones.");
                game.@public = new();
            }

            return game.@public;
        }
    }

    public override string LoadUserData(ReturnedData? reply)
    {
        var message = base.LoadUserData(reply);
        if (PublicData.SaveVersion < AmberleaConstants.SCHEMA_VERSION)
            UpgradeToNewSchema();
        GetGameData().PostDeserialise();
        _loadedLevel = PublicData.Level;
        return message;
    }

    /// <summary>A beginner's garden after many saves. The level tells a wiped save from a beginner who left the window open.</summary>
    public override bool GetIsSaveDataUnusualAndProbablyBroken() =>
        _loadedLevel >= LEVEL_WITH_A_GROWN_GARDEN && GetLocalSaveSequence() > MOST_SAVES_OF_A_BEGINNER
            && GetGameData().IsRelativelyNewSaveData;

    private void UpgradeToNewSchema()
    {
        var loaded = PublicData;
        foreach (var error in constants.deserialisationErrors.Keys)
            CLog.Log("DeserialisationErrors error " + error);
        CLog.Log($"Save data version ({loaded.SaveVersion}) less than required version ({AmberleaConstants.SCHEMA_VERSION}), migrating save to new version");
        savePatcherDirector.ApplyPatches(
            GetGameData(), loaded.SaveVersion, AmberleaConstants.SCHEMA_VERSION, version => loaded.SaveVersion = version);
    }
}
