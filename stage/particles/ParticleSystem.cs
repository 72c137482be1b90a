using System.Numerics;

namespace Stage;

/// <summary>Sends out small pictures that fly, turn, change and vanish.</summary>
/// <remarks>Values with two numbers are ranges: every particle gets its own between them. Values over life are spread evenly from birth to death.</remarks>
public sealed class ParticleSystem : Renderer
{
    /// <summary>Longer steps are cut up, so that fast particles fly the same way at any frame rate.</summary>
    private const float MaxStep = 0.05f;

    private static int lastSeed;

    private readonly ParticleMesh mesh = new();
    private Particle[] particles = [];
    private int count;
    private Dice dice = new(0);
    private Bounds bounds;
    private Vector3 lastPosition;
    private float untilNext;
    private bool isEmitting, isCleared, isStepped;

    public ParticleSystem() => SharedMaterials = [StandardMaterials.Sprite];

    /// <summary>The picture of the particles; without one the material's texture is used.</summary>
    public Sprite? Sprite { get; set; }

    /// <summary>Columns and rows when the picture holds several frames, counted from the upper left.</summary>
    public Vector2 Sheet { get; set; } = Vector2.One;

    /// <summary>Whether every particle keeps one frame of the sheet by chance, instead of running through all of them.</summary>
    public bool HasRandomFrame { get; set; }

    /// <summary>Length of a cycle in seconds.</summary>
    public float Duration { get; set; } = 5;

    public bool Loop { get; set; } = true;

    public float StartDelay { get; set; }

    public bool PlayAutomatically { get; set; } = true;

    /// <summary>Whether it ignores the game's time scale.</summary>
    public bool UsesRealTime { get; set; }

    public float PlaybackSpeed { get; set; } = 1;

    /// <summary>Whether particles stay behind when the system moves.</summary>
    public bool UsesWorldSpace { get; set; }

    public int MaxParticles { get; set; } = 500;

    /// <summary>Particles a second.</summary>
    public float Rate { get; set; } = 10;

    public ParticleBurst[] Bursts { get; set; } = [];

    public EmitterShape Shape { get; set; } = EmitterShape.Cone;

    public Vector3 ShapeSize { get; set; } = new(0.5f);

    /// <summary>Degrees between the middle of a cone and its side.</summary>
    public float ShapeAngle { get; set; } = 25;

    public Vector2 StartLife { get; set; } = new(1);

    public Vector2 StartSpeed { get; set; } = new(1);

    /// <summary>The longer side of the largest particles.</summary>
    public float StartSize { get; set; } = 0.2f;

    /// <summary>The smallest particles as a share of the largest.</summary>
    public float SmallestSize { get; set; } = 1;

    /// <summary>Degrees.</summary>
    public Vector2 StartRotation { get; set; }

    /// <summary>Degrees a second.</summary>
    public Vector2 Spin { get; set; }

    /// <summary>Every particle gets one of these colours.</summary>
    public Color[] StartColors { get; set; } = [];

    /// <summary>What pulls the particles, in units a second a second, in the world whatever way the system is turned: gravity is negative y.</summary>
    public Vector3 Force { get; set; }

    /// <summary>The share of its speed that a particle loses in a second.</summary>
    public float Drag { get; set; }

    public float[] SizeOverLife { get; set; } = [];

    public float[] AlphaOverLife { get; set; } = [];

    public Color[] ColorOverLife { get; set; } = [];

    /// <summary>How much longer than wide a particle is for every unit a second of its speed; it then points along its way.</summary>
    public float Stretch { get; set; }

    /// <summary>Seconds since the system was started, the delay not counted.</summary>
    [NoTemplate]
    public float Time { get; set; }

    public bool IsPlaying { get; private set; }

    public bool IsPaused { get; private set; }

    public int ParticleCount => count;

    /// <summary>Whether particles fly or are still to come.</summary>
    public bool IsAlive => count > 0 || isEmitting;

    /// <summary>How much larger or smaller the object makes the whole effect.</summary>
    private float Scale => MathF.Abs(Transform.WorldScale.X);

    public override Bounds Bounds => count > 0 ? bounds : new Bounds(Transform.Position, Transform.Position);

    /// <summary>Starts, goes on after a pause, or begins anew after <see cref="Clear"/>; with all systems below it unless told otherwise.</summary>
    public void Play(bool withChildren = true) => ForAll(withChildren, static system =>
    {
        if (system.isCleared || (!system.IsPaused && !system.isEmitting))
            system.Rewind();
        (system.IsPlaying, system.IsPaused, system.isEmitting) = (true, false, true);
    });

    public void Pause(bool withChildren = true) => ForAll(withChildren, static system => (system.IsPlaying, system.IsPaused) = (false, system.IsPaused || system.IsPlaying));

    /// <summary>Sends out no more particles; those that fly live on.</summary>
    public void Stop(bool withChildren = true) => ForAll(withChildren, static system => (system.IsPaused, system.isEmitting) = (false, false));

    /// <summary>Removes all particles.</summary>
    public void Clear(bool withChildren = true) => ForAll(withChildren, static system => (system.count, system.isCleared) = (0, true));

    /// <summary>Moves the system on by some seconds at once, from its beginning if it restarts, and holds it there.</summary>
    public void Simulate(float seconds, bool withChildren = true, bool restart = true)
    {
        if (restart)
        {
            count = 0;
            Rewind();
        }
        isEmitting |= restart || !IsPaused;
        Advance(seconds);
        (IsPlaying, IsPaused) = (false, true);
        if (!withChildren)
            return;
        foreach (var child in Transform)
            SimulateBelow(child, seconds, restart);
    }

    // Counted as the systems come alive, so that a scene looks the same every time it is opened.
    protected internal override void OnCreate() => dice = new Dice(++lastSeed);

    protected internal override void OnEnable()
    {
        // One that has run out behind its switch does not begin again.
        if (PlayAutomatically && !isStepped && !IsPlaying && !IsPaused)
            Play(withChildren: false);
        if (!isStepped)
            Particles.Add(this);
        isStepped = true;
    }

    /// <summary>Switched off, the system is only hidden and runs on. With its object it ends, and starts anew when that is shown again.</summary>
    internal override void Asleep()
    {
        if (!isStepped)
            return;
        Particles.Remove(this);
        isStepped = false;
        count = 0;
        IsPlaying = IsPaused = isEmitting = false;
    }

    protected internal override void Free()
    {
        base.Free();
        DestroyNow(mesh.Mesh);
    }

    /// <summary>One frame.</summary>
    internal void Step()
    {
        if (IsPlaying)
            Advance((UsesRealTime ? Stage.Time.UnscaledDelta : Stage.Time.Delta) * PlaybackSpeed);
    }

    protected internal override void Draw(DrawQueue queue, Camera camera)
    {
        if (count == 0)
            return;
        var (right, up, forward) = (camera.Transform.Right, camera.Transform.Up, camera.Transform.Forward);
        var world = UsesWorldSpace ? Matrix4x4.Identity : Transform.LocalToWorld;
        var scale = Scale;
        var shape = FrameShape();
        mesh.Begin(particles.Length);
        for (var i = 0; i < count; i++)
        {
            ref readonly var p = ref particles[i];
            var half = p.Size * OverLife.At(SizeOverLife, p.Share) * scale / 2;
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(p.Rotation));
            var (across, along) = ((right * cos + up * sin) * half, (up * cos - right * sin) * half);
            if (Stretch > 0)
            {
                var way = UsesWorldSpace ? p.Velocity : Vector3.TransformNormal(p.Velocity, world);
                way -= forward * Vector3.Dot(way, forward);
                var speed = way.Length();
                if (speed > 1e-4f)
                    (along, across) = (way / speed * half * (1 + speed * Stretch), Vector3.Cross(way, forward) / speed * half);
            }
            mesh.Add(UsesWorldSpace ? p.Position : Vector3.Transform(p.Position, world), across * shape.X, along * shape.Y, Frame(p), ColorOf(p));
        }
        mesh.End();
        AddSlots(queue, camera, new DrawItem { Mesh = mesh.Mesh, World = Matrix4x4.Identity, Texture = Sprite?.Texture });
    }

    private static void SimulateBelow(Transform at, float seconds, bool restart)
    {
        if (at.SceneObject.Get<ParticleSystem>() is { } system)
        {
            system.Simulate(seconds, withChildren: true, restart);
            return;
        }
        foreach (var child in at)
            SimulateBelow(child, seconds, restart);
    }

    private void ForAll(bool withChildren, Action<ParticleSystem> action)
    {
        action(this);
        if (withChildren)
            foreach (var child in Transform)
                ForAllBelow(child, action);
    }

    private static void ForAllBelow(Transform at, Action<ParticleSystem> action)
    {
        if (at.SceneObject.Get<ParticleSystem>() is { } system)
            action(system);
        foreach (var child in at)
            ForAllBelow(child, action);
    }

    private void Rewind()
    {
        Time = -StartDelay;
        untilNext = 0;
        isCleared = false;
        lastPosition = Transform.Position;
        MakeRoom();
    }

    /// <summary>For all that can live at once, so that nothing has to grow while the effect is watched.</summary>
    private void MakeRoom()
    {
        var most = Rate > 0 ? Rate * (Loop ? StartLife.Y : MathF.Min(StartLife.Y, Duration)) + 2 : 0;
        foreach (var burst in Bursts)
            most += burst.Count * burst.Times;
        var room = (int)MathF.Min(most, MaxParticles);
        if (room > particles.Length)
            Array.Resize(ref particles, room);
    }

    private void Advance(float seconds)
    {
        isCleared = false;
        while (seconds > 0)
        {
            var step = MathF.Min(seconds, MaxStep);
            seconds -= step;
            Move(step);
            if (isEmitting)
                Emit(step);
        }
        Measure();
        if (!isEmitting && count == 0)
            IsPlaying = false;
    }

    private void Move(float step)
    {
        if (count == 0)
            return;
        var slowed = MathF.Max(0, 1 - Drag * step);
        var push = (UsesWorldSpace ? Force * Scale : Transform.ToLocalDirection(Force)) * step;
        var alive = 0;
        for (var i = 0; i < count; i++)
        {
            ref var p = ref particles[i];
            p.Age += step;
            if (p.Age >= p.Life)
                continue;
            p.Velocity = (p.Velocity + push) * slowed;
            p.Position += p.Velocity * step;
            p.Rotation += p.Spin * step;
            // The order stays, or particles would jump before each other.
            if (alive != i)
                particles[alive] = p;
            alive++;
        }
        count = alive;
    }

    private void Emit(float step)
    {
        var from = Time;
        Time += step;
        if (Time < 0)
            return;
        from = MathF.Max(0, from);
        if (!Loop && from >= Duration)
        {
            isEmitting = false;
            return;
        }
        var due = Loop ? Time - from : MathF.Min(Time, Duration) - from;
        if (Rate > 0)
        {
            for (untilNext -= due; untilNext < 0; untilNext += 1 / Rate)
                Add(-untilNext);
        }
        foreach (var burst in Bursts)
            for (var i = 0; i < burst.Times; i++)
                if (IsDue(burst.Time + i * burst.Interval, from))
                    for (var n = 0; n < burst.Count; n++)
                        Add(0);
        lastPosition = Transform.Position;
    }

    /// <summary>Whether a moment of the cycle lies in the present step.</summary>
    private bool IsDue(float moment, float from)
    {
        if (Loop && Duration > 0)
            moment += MathF.Ceiling((from - moment) / Duration) * Duration;
        return moment >= from && moment < Time;
    }

    /// <param name="age">Seconds since it left: particles of one frame must not form clumps.</param>
    private void Add(float age)
    {
        if (count >= MaxParticles)
            return;
        if (count == particles.Length)
            Array.Resize(ref particles, Math.Min(MaxParticles, Math.Max(16, count * 2)));
        var (position, direction) = Place();
        if (UsesWorldSpace)
        {
            // A moving system leaves an even trail.
            var back = lastPosition - Transform.Position;
            position = Transform.ToWorldPoint(position) + back * MathF.Min(1, age / MaxStep);
            direction = Transform.ToWorldDirection(direction) * Scale;
        }
        var velocity = direction * dice.Between(StartSpeed);
        particles[count++] = new Particle
        {
            Position = position + velocity * age,
            Velocity = velocity,
            Age = age,
            Life = MathF.Max(0.001f, dice.Between(StartLife)),
            Size = StartSize * (SmallestSize + (1 - SmallestSize) * dice.Roll()),
            Rotation = dice.Between(StartRotation),
            Spin = dice.Between(Spin),
            Color = StartColors.Length == 0 ? Color.White : StartColors[(int)(dice.Roll() * StartColors.Length)],
            Chance = dice.Roll(),
        };
    }

    private (Vector3 Position, Vector3 Direction) Place()
    {
        switch (Shape)
        {
            case EmitterShape.Sphere:
            case EmitterShape.Dome:
                var way = dice.OnBall();
                if (Shape == EmitterShape.Dome)
                    way.Y = MathF.Abs(way.Y);
                return (way * ShapeSize * MathF.Cbrt(dice.Roll()), way);
            case EmitterShape.Cone:
                var (sin, cos) = MathF.SinCos(dice.Roll() * MathF.Tau);
                var apart = MathF.Sqrt(dice.Roll());
                var lean = MathF.Tan(float.DegreesToRadians(ShapeAngle)) * apart;
                return (new Vector3(cos * apart, sin * apart, 0) * ShapeSize, Vector3.Normalize(new Vector3(cos * lean, sin * lean, 1)));
            case EmitterShape.Box:
                return (dice.InBox() * ShapeSize, Vector3.UnitZ);
            case EmitterShape.Circle:
                var (y, x) = MathF.SinCos(dice.Roll() * MathF.Tau);
                return (new Vector3(x, y, 0) * ShapeSize, new Vector3(x, y, 0));
            default:
                return (Vector3.Zero, Vector3.UnitZ);
        }
    }

    private Color32 ColorOf(in Particle p)
    {
        var color = p.Color * OverLife.At(ColorOverLife, p.Share);
        return (Color32)(color with { A = color.A * OverLife.At(AlphaOverLife, p.Share) });
    }

    /// <summary>Width and height of the picture as shares of the longer side.</summary>
    private Vector2 FrameShape()
    {
        var size = (Sprite?.Area.Size ?? Vector2.One) / Sheet;
        return size / MathF.Max(size.X, size.Y);
    }

    private Vector4 Frame(in Particle p)
    {
        var all = Sprite?.Uv ?? new Vector4(0, 0, 1, 1);
        var (columns, rows) = ((int)Sheet.X, (int)Sheet.Y);
        if (columns * rows <= 1)
            return all;
        var frame = Math.Min(columns * rows - 1, (int)((HasRandomFrame ? p.Chance : p.Share) * columns * rows));
        var (width, height) = ((all.Z - all.X) / columns, (all.W - all.Y) / rows);
        var left = all.X + frame % columns * width;
        var top = all.W - frame / columns * height;
        return new Vector4(left, top - height, left + width, top);
    }

    private void Measure()
    {
        if (count == 0)
            return;
        var (min, max, largest) = (particles[0].Position, particles[0].Position, 0f);
        foreach (ref readonly var p in particles.AsSpan(0, count))
            (min, max, largest) = (Vector3.MinNative(min, p.Position), Vector3.MaxNative(max, p.Position), float.MaxNative(largest, p.Size));
        foreach (var size in SizeOverLife)
            largest = MathF.Max(largest, largest * size);
        var room = new Vector3(largest * (1 + Stretch * StartSpeed.Y));
        bounds = new Bounds(min - room, max + room);
        if (!UsesWorldSpace)
            bounds = bounds.Transformed(Transform.LocalToWorld);
    }
}
