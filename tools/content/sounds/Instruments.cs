using System.Runtime.Intrinsics;
using static Amberlea.ContentBuild.Sounds.Units;

namespace Amberlea.ContentBuild.Sounds;

/// <summary>
/// The three ways in which a sound comes about here: something is struck or plucked, something is blown or hummed, or air rushes.
/// </summary>
internal static class Instruments
{
    /// <summary>How many samples share one look at the score.</summary>
    private const int GLANCE = 16;

    /// <summary>Renders notes that follow one another on one breath, or a single note for what isn't blown.</summary>
    public static float[] Render(Patch patch, ReadOnlySpan<Note> notes, double detune, Random random) => patch.Kind switch
    {
        PatchKind.Struck => Strike(patch, notes[0], random),
        PatchKind.Blown => Blow(patch, notes, detune, random),
        PatchKind.Air => Rush(patch, notes[0], random),
    };

    /// <summary>Bars, tines, bells and strings are sums of fading sines.</summary>
    private static float[] Strike(Patch patch, Note note, Random random)
    {
        var base0 = Hertz(note.Pitch);
        var ring = Math.Pow(262 / base0, patch.Get("fall", .4));
        var partials = patch.All("string") is [var s, ..] ? StringPartials(s) : patch.All("partials");
        var damp = patch.Get("damp", 0);
        var longest = Math.Min(8, partials.Max(m => m[2]) * ring * 1.1);
        if (damp > 0)
            longest = Math.Min(longest, note.Length + (damp * 1.2));
        var sound = new float[((int)(longest * RATE) / 8 * 8) + 8];

        // A soft mallet or fingertip stays on the bar for a moment and keeps the high partials quiet; a harder stroke leaves sooner.
        var contact = patch.Get("felt", .5) / 1000 / (.4 + (.6 * note.Force));
        var beat = patch.Get("beat", 0);
        foreach (var m in partials)
        {
            var hertz = base0 * m[0];
            if (hertz > 15000)
                continue;

            var neverTheSame = (random.NextDouble() * 2) - 1;
            var level = note.Force * Gain(m[1] + neverTheSame) / (1 + Math.Pow(2.5 * hertz * contact, 2));
            var life = m[2] * (m[0] < 1.5 ? ring : Math.Min(1, ring));
            AddSine(sound, hertz, level * (beat > 0 ? .72 : 1), life);
            if (beat > 0)
                AddSine(sound, hertz + (beat * (.8 + (.4 * random.NextDouble()))), level * .28, life * 1.4);
        }

        foreach (var wood in patch.All("body"))
            AddSine(sound, wood[0] * (.97 + (.06 * random.NextDouble())), note.Force * Gain(wood[1]), wood[2]);
        foreach (var touch in patch.All("touch"))
            AddTouch(sound, note.Force * Gain(touch[0]), touch[1], touch[2] / 1000, random);

        var attack = (int)(patch.Get("attack", 1) / 1000 * RATE) + 1;
        for (var i = 0; i < attack && i < sound.Length; i++)
            sound[i] *= .5f - (.5f * MathF.Cos(MathF.PI * i / attack));
        var end = (int)(note.Length * RATE);
        for (var i = end; damp > 0 && i < sound.Length; i++)
            sound[i] *= (float)Math.Pow(10, -3.0 * (i - end) / (damp * RATE));
        for (var i = 1; i <= 200 && i <= sound.Length; i++)
            sound[^i] *= i / 200f;
        return sound;
    }

    /// <summary>
    /// Partials of a plucked string from: how many, where it is plucked (0 to .5), how fast they get quieter, seconds of ringing, how fast
    /// the high ones fade, stiffness.
    /// </summary>
    private static double[][] StringPartials(double[] s) =>
    [
        .. Enumerable.Range(1, (int)s[0]).Select(k => new[]
        {
            k * Math.Sqrt(1 + (s[5] * k * k)),
            Decibels(Math.Max(.01, Math.Abs(Math.Sin(Math.PI * k * s[1]))) / Math.Pow(k, s[2])),
            s[3] / (1 + (s[4] * (k - 1))),
        }),
    ];

    /// <summary>Adds a sine that fades by 60 dB in the given time. Eight neighbouring samples turn together, which keeps it fast.</summary>
    private static void AddSine(float[] sound, double hertz, double level, double seconds)
    {
        var turn = 2 * Math.PI * hertz / RATE;
        var fade = Math.Pow(10, -3 / (seconds * RATE));
        Span<float> sines = stackalloc float[8];
        Span<float> cosines = stackalloc float[8];
        for (var i = 0; i < 8; i++)
        {
            sines[i] = (float)(level * Math.Pow(fade, i) * Math.Sin(turn * i));
            cosines[i] = (float)(level * Math.Pow(fade, i) * Math.Cos(turn * i));
        }

        var sin = Vector256.Create<float>(sines);
        var cos = Vector256.Create<float>(cosines);
        var byCos = Vector256.Create((float)(Math.Pow(fade, 8) * Math.Cos(turn * 8)));
        var bySin = Vector256.Create((float)(Math.Pow(fade, 8) * Math.Sin(turn * 8)));
        var end = Math.Min(sound.Length, (int)(seconds * 1.3 * RATE)) / 8 * 8;
        for (var i = 0; i < end; i += 8)
        {
            (Vector256.Create(sound.AsSpan(i, 8)) + sin).CopyTo(sound.AsSpan(i, 8));
            (sin, cos) = ((sin * byCos) + (cos * bySin), (cos * byCos) - (sin * bySin));
        }
    }

    /// <summary>The short noise of a finger, a mallet or a key, as loud at every height.</summary>
    private static void AddTouch(float[] sound, double level, double hertz, double seconds, Random random)
    {
        var filter = new Filter(hertz, .8);
        level *= Math.Sqrt(RATE / hertz / 2);
        var length = Math.Min(sound.Length, (int)(seconds * 4 * RATE));
        for (var i = 0; i < length; i++)
            sound[i] += (float)(level * filter.Band((random.NextDouble() * 2) - 1) * Math.Exp(-i / (seconds * RATE)));
    }

    /// <summary>Flute, clarinet, hum, pad, and every sound that bends.</summary>
    private static float[] Blow(Patch patch, ReadOnlySpan<Note> notes, double detune, Random random)
    {
        var attack = patch.Get("attack", .05);
        var release = patch.Get("release", .08);
        var fade = patch.Get("fade", 0);
        var sustain = patch.Get("sustain", 1);
        var begin = notes[0].Start;
        var sound = new float[(int)((notes[^1].End - begin + (release * 5) + .02) * RATE)];
        var harmonics = patch.All("harmonics").Select(h => Gain(h[0])).ToArray();
        var heights = new float[harmonics.Length];
        Span<float> tone = stackalloc float[GLANCE];
        var bright = patch.Get("bright", .3);
        var (bend, bendTime) = (patch.Get("bend", 0), patch.Get("bend", .05, 1));
        var vibratoHertz = patch.Get("vibrato", 5) * (.94 + (.12 * random.NextDouble()));
        var (vibratoDepth, vibratoDelay) = (patch.Get("vibrato", 0, 1) / 100, patch.Get("vibrato", .25, 2));
        var (purrHertz, purrDepth) = (patch.Get("purr", 0), patch.Get("purr", 0, 1));
        var glide = RATE / GLANCE * patch.Get("glide", .018);
        var breath = patch.Get("breath", -200) is var decibels && decibels > -100 ? Gain(decibels) : 0;
        var air = new Filter(1000, patch.Get("breath", 2, 1));
        var body = BodyOf(patch);

        double phase = random.NextDouble(), vibratoPhase = random.NextDouble(), pitch = notes[0].Pitch;
        double soft = 0, loud = 0, drift = 0;
        var k = 0;
        for (var i = 0; i < sound.Length; i += GLANCE)
        {
            var t = begin + ((double)i / RATE);
            while (k + 1 < notes.Length && t >= notes[k + 1].Start)
                k++;
            var (note, since, left) = (notes[k], t - notes[k].Start, notes[k].End - t);
            pitch += (note.Pitch - pitch) / (1 + glide);
            drift += ((random.NextDouble() - .5) * .004) - (drift * .002);
            vibratoPhase += vibratoHertz * GLANCE / RATE;
            var swing = Math.Sin(2 * Math.PI * vibratoPhase) * Math.Clamp((since - vibratoDelay) * 3, 0, 1);
            var hertz = Hertz(pitch + (detune / 100) + drift + (vibratoDepth * swing) + (bend * Math.Exp(-(t - begin) / bendTime)));

            var want = left > 0 ? note.Force * (sustain + ((1 - sustain) * Math.Exp(-since * 6))) * (1 + (.8 * vibratoDepth * swing)) : 0;
            if (note.Length > .5) // long notes swell and sink
                want *= .86 + (.2 * Math.Sin(Math.PI * Math.Min(1, since / note.Length)));
            if (k > 0 && since < .03) // the tongue between two notes
                want *= .72;
            if (fade > 0)
                want *= Math.Pow(10, -3 * since / fade);
            if (purrDepth > 0)
                want *= 1 - (purrDepth * (.5 + (.5 * Math.Sin(2 * Math.PI * purrHertz * t))));
            var pace = 1 - Math.Exp(-2.2 / ((left > 0 ? attack : release) * RATE));

            // Soft notes are darker.
            var dim = Math.Pow(Math.Clamp(loud, .02, 1.5), bright);
            var height = 1.0;
            for (var n = 0; n < heights.Length; n++, height *= dim)
                heights[n] = hertz * (n + 1) < 12000 ? (float)(harmonics[n] * height * At(body, hertz * (n + 1))) : 0;
            Sing(tone, phase, hertz / RATE, heights);
            phase += hertz / RATE * GLANCE;
            phase -= (int)phase;
            if (breath > 0)
                air.Tune(hertz * 1.5);
            var chiff = breath * (1 + (2.5 * Math.Exp(-since / .03))); // each note starts with a little more air
            for (var j = 0; j < GLANCE && i + j < sound.Length; j++)
            {
                soft += (want - soft) * pace;
                loud += (soft - loud) * pace;
                sound[i + j] = (float)((tone[j] + (breath > 0 ? chiff * air.Band((random.NextDouble() * 2) - 1) : 0)) * loud);
            }
        }

        return sound;
    }

    /// <summary>Adds up the harmonics of a tone, eight moments side by side.</summary>
    private static void Sing(Span<float> tone, double phase, double step, float[] heights)
    {
        for (var i = 0; i < tone.Length; i += 8)
        {
            var start = phase + (step * i);
            var turns = Vector256.Create((float)(start - (int)start)) + (Vector256.Create(0f, 1, 2, 3, 4, 5, 6, 7) * (float)step);
            var (sin, cos) = Vector256.SinCos(turns * (2 * MathF.PI));
            var (last, now, sum) = (Vector256<float>.Zero, sin, Vector256<float>.Zero);
            cos += cos;
            foreach (var height in heights)
            {
                sum += now * height;
                (last, now) = (now, (cos * now) - last); // the next harmonic from the two before it
            }

            sum.CopyTo(tone[i..]);
        }
    }

    /// <summary>How the tube or the mouth colours each height, in steps of a half-tone.</summary>
    private static double[] BodyOf(Patch patch)
    {
        var body = new double[160];
        for (var n = 0; n < body.Length; n++)
            body[n] = Gain(patch.All("body").Sum(b => b[1] * Math.Exp(-Math.Pow(12 * Math.Log2(Hertz(n) / b[0]) / b[2], 2))));
        return body;
    }

    /// <summary>Between two half-tones too: every note trembles around one, and a step there would crackle.</summary>
    private static double At(double[] body, double hertz)
    {
        var height = 69 + (12 * Math.Log2(hertz / 440));
        return double.Lerp(body[(int)height], body[(int)height + 1], height - (int)height);
    }

    /// <summary>Wind, leaves, brushes, paper, steam.</summary>
    private static float[] Rush(Patch patch, Note note, Random random)
    {
        var attack = patch.Get("attack", .01);
        var release = patch.Get("release", .1);
        var (gustHertz, gustDepth) = (patch.Get("gust", 0), patch.Get("gust", 0, 1));
        var from = patch.Get("band", 1000) * (.93 + (.14 * random.NextDouble()));
        var to = patch.Get("band", from, 1);
        var narrowness = patch.Get("band", 1, 2);
        var sound = new float[(int)((note.Length + release) * RATE)];
        var (band, again, cover) = (
            new Filter(from, narrowness), new Filter(from, narrowness * .6), new Filter(patch.Get("lid", 6000), .6));
        var length = (double)sound.Length / RATE;
        double gust = 0, gustGoal = 0;
        for (var i = 0; i < sound.Length; i++)
        {
            var t = (double)i / RATE;
            if (i % GLANCE == 0)
            {
                if (gustHertz > 0 && random.NextDouble() < gustHertz * GLANCE / RATE)
                    gustGoal = random.NextDouble();
                gust += (gustGoal - gust) * gustHertz * GLANCE / RATE;
                var hertz = from * Math.Pow(to / from, t / length) * (1 + (gustDepth * (gust - .5)));
                band.Tune(hertz);
                again.Tune(hertz);
            }

            var rise = Math.Min(1, t / attack);
            var fall = Math.Clamp((length - t) / release, 0, 1);
            var shape = rise * rise * (3 - (2 * rise)) * fall * fall * (1 - (gustDepth * .8 * gust));
            sound[i] = (float)(cover.Low(again.Band(band.Band((random.NextDouble() * 2) - 1))) * shape * note.Force * 3);
        }

        return sound;
    }
}
