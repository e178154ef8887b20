namespace Engine;

/// <summary>A texture that fills with letters as they are needed, row by row.</summary>
public sealed class LetterSheet : ISheet
{
    private const int SIZE = 1024;
    private const int GAP = 2;

    private readonly List<DrawnLetter> _new = [];
    private int _x = GAP;
    private int _y = GAP;
    private int _rowHeight;

    internal LetterSheet()
    {
    }

    public delegate void LetterPixels(int x, int y, int width, int height, byte[] pixels);

    public int Width => SIZE;

    public int Height => SIZE;

    /// <summary>No longer used: its texture can go.</summary>
    public bool IsGone { get; internal set; }

    public bool HasNew => _new.Count > 0;

    /// <summary>Hands over the pixels of all letters that are new since the last call: four bytes each, white multiplied by cover.</summary>
    public void TakeNew(LetterPixels take)
    {
        foreach (var letter in _new)
        {
            var cover = new byte[letter.Width * letter.Height];
            letter.Font.Draw(letter, cover);
            var pixels = new byte[cover.Length * 4];
            for (var i = 0; i < pixels.Length; i++)
                pixels[i] = cover[i / 4];
            take(letter.X, letter.Y, letter.Width, letter.Height, pixels);
        }

        _new.Clear();
    }

    internal bool TryAdd(DrawnLetter letter)
    {
        if (_x + letter.Width + GAP > SIZE)
            (_x, _y, _rowHeight) = (GAP, _y + _rowHeight + GAP, 0);
        if (_y + letter.Height + GAP > SIZE || letter.Width + (2 * GAP) > SIZE)
            return false;

        (letter.Sheet, letter.X, letter.Y) = (this, _x, _y);
        _x += letter.Width + GAP;
        _rowHeight = Math.Max(_rowHeight, letter.Height);
        _new.Add(letter);
        return true;
    }
}
