using System.Globalization;

namespace Amberlea.Simulation;

/// <summary>Counts how often each sound is heard. What comes more than three times a visit needs four variations.</summary>
internal sealed class Ear : IAudioOutput
{
    private readonly Tally<string> _plays = [];
    private readonly HashSet<int> _known = [];

    /// <summary>Every start of the game numbers its voices anew.</summary>
    public void ListenTo(AudioSystem audio)
    {
        _known.Clear();
        audio.Output = this;
    }

    public void Play(ReadOnlySpan<Voice> voices)
    {
        foreach (var voice in voices)
            if (_known.Add(voice.Id))
                _plays[voice.Sound.Key]++;
    }

    public void Print(TextWriter output, SoundBank bank, int visits)
    {
        output.WriteLine("\na visit  variations");
        foreach (var sound in bank.Events.Values.OrderByDescending(PlaysOf))
            output.WriteLine(string.Create(
                CultureInfo.InvariantCulture, $"{(double)PlaysOf(sound) / visits,7:0.0} {sound.Sounds.Count,11}  {sound.Path}"));

        int PlaysOf(SoundEvent sound) => sound.Sounds.Sum(s => _plays[s.Key]);
    }
}
