using Amberlea.DebugSystems;
using Amberlea.DiscoverySystem;
using Amberlea.Items;
using Amberlea.Levels;
using Amberlea.Mail;
using Amberlea.RestartSystem;
using Amberlea.ServerData;
using Amberlea.TimeManagement;
using Engine;
using Quillon.Keystrand.Data;

namespace Amberlea.GlobalInstallers;

/// <summary>Binds the parts of the save. Only the save itself and the owners that are named here get them.</summary>
public static class MellixGlobalDataBucketInstaller
{
    public static void InstallBindings(Bindings bindings)
    {
        BindDataBucket<InventoryCategories>(bindings, typeof(Inventory));
        BindDataBucket<CheatTimeModel>(bindings, typeof(CheatTimeController));
        BindDataBucket<HardCurrencyTransactionModel>(bindings, typeof(HardCurrencyTransactionController));
        BindDataBucket<MailModel>(bindings, typeof(MailController));
        BindDataBucket<DebugModel>(bindings);
        bindings.Bind<PlayerProgressionModel>().OnlyFor(typeof(MilestoneManager), typeof(MellixGameData), typeof(DiscoveryController));
    }

    /// <summary>A bucket that is an <see cref="IGlobalRestartable"/> is also reset by every restart.</summary>
    private static void BindDataBucket<TDataBucket>(Bindings bindings, params Type[] owners)
        where TDataBucket : class, IDataBucket =>
        bindings.Bind<TDataBucket>().AndInterfaces().OnlyFor([typeof(MellixGameData), .. owners, typeof(IRestartController)]);
}
