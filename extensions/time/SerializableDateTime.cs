using Engine;

namespace Quillon.Extensions;

/// <summary>A date that is stored as a file time: 100 ns units since the year 1601, universal time.</summary>
[SavedObject]
public sealed class SerializableDateTime : IJsonCallbacks
{
    private const long MAX_FILE_TIME = 2650467743999999999;

    [Saved("_iDT", Formerly = "InternalDateTime")] private long _fileTime;
    private DateTime _dateTimeCache;
    private bool _isCached;

    public SerializableDateTime() : this(Runtime.Current.Clock.DeviceTime.UtcDateTime) { }

    public SerializableDateTime(DateTime time) => DateTime = time;

    public DateTime DateTime
    {
        get
        {
            if (!_isCached)
                Decode();
            return _dateTimeCache;
        }

        set
        {
            // The earliest date has no file time; the one stored before it stays.
            if (value != DateTime.MinValue)
                _fileTime = (value.Kind == DateTimeKind.Local ? value : DateTime.SpecifyKind(value, DateTimeKind.Utc)).ToFileTimeUtc();
            (_dateTimeCache, _isCached) = (value, true);
        }
    }

    public static implicit operator DateTime(SerializableDateTime time) => time.DateTime;

    /// <summary>A date that was read before stays readable until the object is loaded again.</summary>
    public void SetZero() => _fileTime = 0;

    public bool IsZero() => _fileTime == 0;

    public override string ToString() => $"SerializableDateTime({_dateTimeCache})";

    void IJsonCallbacks.AfterRead() => _isCached = false;

    private void Decode()
    {
        if (_fileTime > MAX_FILE_TIME)
        {
            _fileTime = MAX_FILE_TIME;
            _dateTimeCache = DateTime.MaxValue;
        }
        else
        {
            try
            {
                _dateTimeCache = DateTime.FromFileTimeUtc(_fileTime);
            }
            catch (ArgumentOutOfRangeException e)
            {
                Log.Info($"Error trying to convert {_fileTime} to a DateTime:\n{e}");
                Log.Info($"{_fileTime}\n{MAX_FILE_TIME}");
                return;
            }
        }

        _isCached = true;
    }
}
