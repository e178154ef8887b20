namespace Amberlea.ContentBuild.Tables;

/// <summary>Gathers what is wrong, so that one build tells everything.</summary>
public sealed class Faults
{
    private readonly List<ContentException> _all = [];

    public bool Any => _all.Count > 0;

    public void Add(string place, string reason) => _all.Add(new ContentException(place, reason));

    public void Add(Row row, string reason) => Add(row.Place, reason);

    public void AddIf(bool isWrong, Row row, string reason)
    {
        if (isWrong)
            Add(row, reason);
    }

    public void AddIf(bool isWrong, Table table, string reason)
    {
        if (isWrong)
            Add(table.File, reason);
    }

    /// <summary>Runs a check; one that can't go on because of a wrong cell leaves that as its fault.</summary>
    public void Guard(Action check)
    {
        try
        {
            check();
        }
        catch (ContentException wrong)
        {
            _all.Add(wrong);
        }
    }

    public void ThrowIfAny()
    {
        if (_all.Count > 0)
            throw new AggregateException(_all);
    }
}
