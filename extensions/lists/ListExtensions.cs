namespace Quillon.Lists;

public static class ListExtensions
{
    /// <summary>Presents a list as one of its elements' base type, without a copy.</summary>
    public static IList<TTo> CastList<TFrom, TTo>(this IList<TFrom> list)
        where TFrom : class, TTo =>
        new CastedList<TTo, TFrom>(list);
}
