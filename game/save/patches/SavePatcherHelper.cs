using System.Reflection;

namespace Amberlea.Save;

public static class SavePatcherHelper
{
    /// <summary>Lets a patcher reach a bucket that the save shows to nobody else.</summary>
    /// <param name="fieldName">The save's own private field, such as "_inventoryCategories".</param>
    public static TDataBucket? GetDataBucket<TDataBucket>(object gameData, string fieldName)
        where TDataBucket : class =>
        (TDataBucket?)gameData.GetType().GetField(fieldName, BindingFlags.Instance | BindingFlags.NonPublic)?.GetValue(gameData);
}
