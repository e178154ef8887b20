/*
 * Reads one player's lines into notes timed in seconds. Read walks through the bars that Score has
 * laid out, which must be complete before a reader is made, finds the player's text for each and
 * goes through it word by word, counting eighths. Play makes the notes of a word with the help of
 * Force, End and Pitches; dashes stretch them afterwards. _held, _breathes and the random numbers
 * carry over from bar to bar, so the order of reading matters.
 */
using static Amberlea.ContentBuild.Sounds.Units;

namespace Amberlea.ContentBuild.Sounds;

internal sealed partial class Score
{
    /// <summary>Turns the words that stand in one player's lines into notes, from the first bar to the last.</summary>
    private sealed class PartReader
    {
        private readonly Score _score;
        private readonly Player _player;
        /// <summary>
        /// Seeded from the names of score and player only, so other players cannot disturb its
        /// numbers. One more draw anywhere shifts all later ones.
        /// </summary>
        private readonly Random _random;
        private readonly List<(int Bass, int[] Notes)> _chords;
        /// <summary>
        /// One voicing per entry of _chords, at the same index. It is empty for a player without
        /// chords, so such a player cannot use 1 to 9, * or ^.
        /// </summary>
        private readonly int[][] _led;
        private readonly List<Note> _notes = [];

        /// <summary>The notes from here on grow longer with a dash.</summary>
        private int _held;
        private bool _breathes = true;

        public PartReader(Score score, Player player)
        {
            (_score, _player, _random) = (score, player, new(Seed(score.Name + player.Name)));
            _chords = [.. score._bars.SelectMany(b => b.Chords).Select(Notation.Chord)];
            _led = player.ChordNotes > 0
                ? ChordLeading.Lead([.. _chords.Select(c => c.Notes)], player.Low, player.High, player.ChordNotes)
                : [];
        }

        public List<Note> Read()
        {
            foreach (var bar in _score._bars)
            {
                var (line, shift) = Find(bar.Section, _player.Name);
                var bars = line is null ? ["."] : BarsOf(line);
                // A text shorter than its section starts over: with two bars of text, the bar with
                // index 5 plays the second.
                Read(bar, bars[bar.Index % bars.Length], shift);
            }

            return _notes;
        }

        private void Read(Bar bar, string text, int shift)
        {
            var words = Notation.Words(text);
            if (words is ["."])
            {
                // A single dot rests for the whole bar in any meter. Moving _held past the last
                // note keeps later dashes from stretching what sounded before the rest.
                _held = _notes.Count;
                return;
            }

            var place = 0;
            foreach (var word in words)
            {
                // A note takes one eighth and one more per dash: "c5--" is 3, "--" alone 2 and
                // ".." 2.
                var units = word.Count(c => c == '-') + word[0] switch { '-' => 0, '.' => word.Length, _ => 1 };
                if (word[0] == '-')
                    Prolong(_score.Time(bar, place + units));
                else if (word[0] == '.')
                    _held = _notes.Count;
                else
                    Play(bar, word, place, units, shift);
                place += units;
            }

            if (place != _score._eighths)
                throw new FormatException($"{_player.Name}: the bar '{text.Trim()}' has {place} eighths, not {_score._eighths}.");
        }

        private void Prolong(double to)
        {
            // All notes of a strummed chord end together, though they start apart. The notes may
            // come from an earlier bar, so a dash at the start of a bar ties over the bar line.
            for (var i = _held; i < _notes.Count; i++)
                _notes[i] = _notes[i] with { Length = to - _notes[i].Start };
        }

        private void Play(Bar bar, string word, int place, int units, int shift)
        {
            // Chords share a bar evenly: with 8 eighths and two chords, places 0 to 3 belong to
            // the first and 4 to 7 to the second. Only place 4 begins a chord here, as the bar's
            // own start does not count.
            var chord = Math.Min(bar.Chords.Length - 1, (int)((double)place * bar.Chords.Length / _score._eighths));
            var beginsChord = place > 0 && chord > 0 && place * bar.Chords.Length % _score._eighths == 0;
            var from = _score.Time(bar, place);
            var length = End(bar, word, place, units, chord) - from;
            var force = Force(bar, word, place);
            // The sum of two random numbers gathers around the beat; the start is never off by
            // more than Loose.
            var start = from + ((_random.NextDouble() + _random.NextDouble() - 1) * _player.Loose);
            var hasGrace = word.Contains('/');
            if (hasGrace)
                _notes.Add(new(start - .075, .075, Notation.Note(word.Split('/')[0]) + shift, Gain(force - 5), 0, _breathes));

            // Set after the grace note was added, so dashes lengthen only the main notes.
            _held = _notes.Count;
            // a new chord begins on its root
            var pitches = Pitches(word[0] == 'V' && beginsChord ? "R" : word.Split('/')[^1], bar.FirstChord + chord);
            for (var i = 0; i < pitches.Length; i++)
            {
                var height = _player.ChordNotes == 0 ? (pitches[i] - 70) * .06 : 0; // high notes are louder
                var strum = i * (_player.Patch.Kind == PatchKind.Struck ? .013 : .004);
                _notes.Add(new(start + strum, length, pitches[i] + shift, Gain(force + height), i, _breathes && !hasGrace));
            }

            _breathes = word.Contains(',') || word.Contains('\'');
        }

        private double End(Bar bar, string word, int place, int units, int chord)
        {
            var from = _score.Time(bar, place);
            if (word is "x" or "o" or "x>") // a tap of the brush; with dashes it is a stroke
                return from;

            // Such a note rings until its chord ends: with 8 eighths and two chords, a "2" at
            // place 1 sounds until eighth 4.
            var ringsOn = char.IsDigit(word[0]) && _player.Patch.Kind == PatchKind.Struck; // a broken chord
            var to = _score.Time(
                bar, ringsOn ? Math.Max(place + units, _score._eighths * (chord + 1.0) / bar.Chords.Length) : place + units);
            if (word.Contains('\''))
                to = (from + to) / 2;
            // The breath takes a quarter of the note, at most 90 ms: .05 s of a note of .2 s.
            // After an apostrophe it works on the halved length.
            if (word.Contains(','))
                to -= Math.Min(.09, (to - from) / 4);
            return to;
        }

        /// <summary>Louder on the beat and towards the middle of a phrase; never twice the same.</summary>
        private double Force(Bar bar, string word, int place) =>
            bar.Section.Level + (place == 0 ? 1 : place % _score._beat == 0 ? .3 : -1)
            + (1.6 * Math.Sin(Math.PI * ((bar.Index % 4) + ((double)place / _score._eighths)) / 4)) - .8
            + (word.Contains('>') ? 3 : 0) + (word[0] == 'o' ? -7 : 0) + ((_random.NextDouble() - .5) * 1.6);

        /// <summary>
        /// A note by name, a voice of the chord (1 is the lowest, * all, ^ all but the lowest), a note of the bass (R root, V fifth, T third,
        /// O octave, A towards the next root), or x and o for drums.
        /// </summary>
        private int[] Pitches(string word, int at)
        {
            var root = Bass(_chords[at].Bass);
            // The last chord looks ahead to the first, since the piece is a circle.
            var next = Bass(_chords[(at + 1) % _chords.Count].Bass);
            var fifth = Nearest(7);
            return word[0] switch
            {
                >= '1' and <= '9' => [_led[at][Math.Min(word[0] - '1', _led[at].Length - 1)]],
                '*' => _led[at],
                '^' => _led[at][1..],
                'R' => [root],
                'V' => [fifth > _player.High ? fifth - 12 : fifth],
                'T' => [Nearest(4)],
                'O' => [root + 12],
                'A' => [next + (next > root ? -2 : 2)],
                'x' or 'o' => [60],
                _ => [Notation.Note(word.TrimEnd('-', '\'', '>', ','))],
            };

            int Bass(int pitch)
            {
                while (pitch < _player.Low)
                    pitch += 12;
                // Low to Low + 11 holds every pitch once, so the bass has just one place: with Low
                // 28, a c lands on 36.
                while (pitch >= _player.Low + 12)
                    pitch -= 12;
                return pitch;
            }

            // Takes the chord's own note closest to the wanted distance, so it fits altered chords
            // and foreign basses. The notes of "C/E" lie 8, 0 and 3 above the bass: V takes 8 and
            // T takes 3.
            int Nearest(int steps) =>
                _chords[at].Notes.Select(n => root + ((n - _chords[at].Bass + 24) % 12)).MinBy(n => Math.Abs(n - root - steps));
        }
    }
}
