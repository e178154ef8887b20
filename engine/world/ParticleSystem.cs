/*
 * Keeps a list of short-lived particles, ages and moves them frame by frame, and draws them as
 * tinted pictures. Play opens a run; from then on OnFrame lets Move shift and drop particles, then
 * lets Send work out how many are due and Emit add them. Draw changes no particle: it derives
 * size, colour and sideways sway from each one's age. Emit and Draw must agree on the space in
 * which positions are kept, which MovesAlong decides.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Sends out particles as its settings say. It begins by itself when it's switched on.</summary>
public sealed class ParticleSystem : WorldDrawable, ITinted
{
    private readonly List<Particle> _particles = [];
    /// <summary>
    /// Seconds into the present run; burst times are measured against it.
    /// </summary>
    private float _age;
    /// <summary>
    /// The fraction of a particle that Rate has earned but that can't be sent yet.
    /// </summary>
    private float _owed;

    /// <summary>
    /// Read anew each frame, so a change also steers particles under way; while it's null they
    /// neither age nor show. Living particles keep their picture index, so new settings need at
    /// least as many pictures as the old.
    /// </summary>
    public ParticleSettings? Settings { get; set; }

    /// <summary>Begins when it starts; otherwise it waits for <see cref="Play"/>.</summary>
    public bool PlaysAtStart { get; init; } = true;

    public float SimulationSpeed { get; set; } = 1;

    /// <summary>Tints all particles.</summary>
    public Color Color { get; set; } = Color.White;

    /// <summary>Hides the particles, while they live on.</summary>
    public bool IsVisible { get; set; } = true;

    /// <summary>
    /// Stays false if Play is called without settings.
    /// </summary>
    public bool IsSending { get; private set; }

    public int Count => _particles.Count;

    /// <summary>Sends out particles from the beginning.</summary>
    public void Play() => (IsSending, _age, _owed) = (Settings is not null, 0, 0);

    /// <summary>Sends out no more; those under way live on.</summary>
    public void Stop() => IsSending = false;

    /// <summary>
    /// Doesn't end the run: while IsSending holds, new particles keep coming.
    /// </summary>
    public void Clear() => _particles.Clear();

    /// <summary>Whether this effect or one below it still sends out particles or shows some.</summary>
    public bool IsAlive() => Object.FindAll<ParticleSystem>(inactiveToo: true).Any(
        p => p.IsSending || p._particles.Count > 0 || (p.PlaysAtStart && !p.IsStarted));

    protected override void OnStart()
    {
        if (PlaysAtStart)
            Play();
    }

    protected override void OnFrame(float delta)
    {
        if (Settings is not { } settings)
            return;

        delta *= SimulationSpeed;
        // Moving comes before sending, so new particles keep age 0 and their starting place until
        // the next frame.
        Move(settings, delta);
        if (IsSending)
            Send(settings, delta);
    }

    protected internal override void Draw(DrawList list)
    {
        if (!IsVisible || _particles.Count == 0 || Settings is not { } settings)
            return;

        list.Begin(Key);
        list.Glows = settings.Glows;
        // Particles that don't move along already have world positions; applying the object's
        // matrix to them would place them twice.
        var own = settings.MovesAlong ? Transform.World : Matrix3x2.Identity;
        var view = own * list.WorldView;
        foreach (ref readonly var particle in CollectionsMarshal.AsSpan(_particles))
        {
            // Can't divide by 0, since Emit keeps Lifetime at 0.01 or more.
            var share = particle.Age / particle.Lifetime;
            var picture = settings.Pictures[particle.Picture];
            var place = Matrix3x2.CreateScale(
                particle.Size * At(settings.SizeOverLife, share)) * Matrix3x2.CreateRotation(particle.Turn * MathF.PI / 180);
            // Set after scaling and turning, so that neither shifts the particle's place.
            place.Translation = particle.Position;
            // The sway is added only to the drawn place; the stored position stays free of it.
            if (settings.Drift > 0)
                place.Translation += new Vector2(settings.Drift * MathF.Sin((particle.Phase + particle.Age) * 2), 0);
            list.Picture(picture, place * view, At(settings.ColorOverLife, share) * Color, picture.WorldUnit());
        }
    }

    private static float At(IReadOnlyList<float> steps, float share)
    {
        var (step, part) = Step(steps.Count, share);
        return steps.Count == 1 ? steps[0] : steps[step] + ((steps[step + 1] - steps[step]) * part);
    }

    private static Color At(IReadOnlyList<Color> steps, float share)
    {
        var (step, part) = Step(steps.Count, share);
        return steps.Count == 1 ? steps[0] : Color.Lerp(steps[step], steps[step + 1], part);
    }

    /// <summary>
    /// Finds the two neighbouring steps and how far between them the share lies: with 3 steps, 0.75
    /// gives 1.5, so step 1 and part 0.5.
    /// </summary>
    private static (int Step, float Part) Step(int count, float share)
    {
        var at = Math.Clamp(share, 0, 1) * (count - 1);
        // Stops at the last but one, so that step + 1 exists: with 3 steps, a share of 1 gives
        // step 1 and part 1.
        var step = Math.Clamp((int)at, 0, Math.Max(0, count - 2));
        return (step, at - step);
    }

    private void Move(ParticleSettings settings, float delta)
    {
        var kept = 0;
        var particles = CollectionsMarshal.AsSpan(_particles);
        // Held at 0, or strong drag in a long frame would turn the velocity round.
        var slowing = Math.Max(0, 1 - (settings.Drag * delta));
        for (var i = 0; i < particles.Length; i++)
        {
            var particle = particles[i];
            particle.Age += delta;
            if (particle.Age >= particle.Lifetime)
                continue;

            particle.Velocity = (particle.Velocity + (settings.Pull * delta)) * slowing;
            particle.Position += particle.Velocity * delta;
            particle.Turn += particle.Spin * delta;
            // Closes the gaps in place: kept never passes i, so no unread particle is overwritten,
            // and the order remains. The leftover tail is cut off after the loop.
            particles[kept++] = particle;
        }

        _particles.RemoveRange(kept, _particles.Count - kept);
    }

    private void Send(ParticleSettings settings, float delta)
    {
        var before = _age;
        _age += delta;
        for (var i = 0; i < settings.Bursts.Count; i++)
        {
            var burst = settings.Bursts[i];
            // Picks bursts whose time falls within this frame: from 0.48 to 0.52, one at 0.5 goes
            // off. A burst at 0 needs its own case, as it can't be later than a run's start.
            if (burst.At < _age && (burst.At > before || (before == 0 && burst.At == 0)))
                Emit(settings, burst.Count);
        }

        // At a rate of 50 and a frame of 0.03 seconds, 1.5 are owed: one is sent and 0.5 carried
        // over, so the next such frame sends 2.
        _owed += settings.Rate * delta;
        Emit(settings, (int)_owed);
        _owed -= (int)_owed;
        if (_age < settings.Seconds)
            return;

        IsSending = settings.Loops;
        _age = 0;
    }

    private void Emit(ParticleSettings settings, int count)
    {
        var random = Object.Runtime.Looks;
        // Without MovesAlong, place and scale are settled here once, and later moves of the object
        // leave the particle alone.
        var place = settings.MovesAlong ? Matrix3x2.Identity : Transform.World;
        var scale = settings.MovesAlong ? 1 : MathF.Abs(Transform.WorldScale.X);
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos((settings.Direction + random.Range(-settings.Fan / 2, settings.Fan / 2)) * MathF.PI / 180);
            var start = new Vector2(random.Range(-0.5f, 0.5f), random.Range(-0.5f, 0.5f)) * settings.Area;
            _particles.Add(new()
            {
                Position = Vector2.Transform(start, place),
                Velocity = new Vector2(cos, sin) * settings.Speed.Pick(random) * scale,
                Lifetime = Math.Max(0.01f, settings.Lifetime.Pick(random)),
                Size = settings.Size.Pick(random) * scale,
                Turn = settings.Turn.Pick(random),
                Spin = settings.Spin.Pick(random),
                Phase = random.Range(0, 3f),
                Picture = random.Below(settings.Pictures.Count),
            });
        }
    }

    private record struct Particle
    {
        public Vector2 Position;
        public Vector2 Velocity;
        public float Age;
        public float Lifetime;
        public float Size;
        public float Turn;
        public float Spin;
        /// <summary>
        /// Shifts the sway in time, so that particles sent together don't swing in step.
        /// </summary>
        public float Phase;
        public int Picture;
    }
}
