using System.Numerics;
using System.Reflection;
using System.Text.Json;

namespace BrixEngine.Implement;

/// <summary>What an act file says: its steps, and those of the act's options that it does not leave to the caller.</summary>
public sealed class ActFile
{
    /// <summary>No time, distance or force in an act comes near this.</summary>
    private const float Absurd = 100_000;

    public List<BrixActComponent?>? ListComponent { get; set; }

    public string? ActName { get; set; }

    public float? LiftTime { get; set; }

    public float? ActSpeed { get; set; }

    public ActType? TypeFilters { get; set; }

    public float? FadeToLenth { get; set; }

    public bool? BackToStand { get; set; }

    public bool? ImmediatelyRun { get; set; }

    public bool? IsNotCheckPreLoad { get; set; }

    /// <summary>Of no effect: every playing starts at 0.</summary>
    public float? LocalTime { get; set; }

    public Vector3? TargetPos { get; set; }

    public float? DistanceTowardsCamera { get; set; }

    public bool? ForceLowQuality { get; set; }

    public float? AudioVolumeMultiplier { get; set; }

    /// <summary>Lets files name the classes of steps, and no others.</summary>
    public static void RegisterTypes()
    {
        foreach (var type in typeof(ActFile).Assembly.GetTypes())
        {
            if (type.IsDefined(typeof(ActTypeNameAttribute)) || type == typeof(BrixActComponent) || type == typeof(BrixEntityAct))
                Json.RegisterType(type.FullName!, type);
        }
    }

    /// <summary>Reads as far as the text makes sense; steps and options with absurd values are left out.</summary>
    /// <param name="faults">Gets what was wrong.</param>
    public static ActFile Read(string text, List<string> faults)
    {
        var file = new ActFile();
        try
        {
            Json.Fill(file, text);
        }
        catch (Exception e) when (e is JsonException or TargetInvocationException)
        {
            faults.Add(e is JsonException ? e.Message : e.GetBaseException().Message);
        }

        foreach (var option in AbsurdValues(file).ToList())
        {
            faults.Add(Refusal(file, option));
            option.SetValue(file, null);
        }

        if (file.ActSpeed <= 0)
        {
            faults.Add($"with {nameof(ActSpeed)} {file.ActSpeed} the act would never end");
            file.ActSpeed = null;
        }

        file.ListComponent?.RemoveAll(step => !IsSound(step, faults));
        return file;
    }

    /// <summary>Sets the options that the file names.</summary>
    public void ApplyTo(BrixEntityAct act)
    {
        act.LiftTime = LiftTime ?? act.LiftTime;
        act.ActSpeed = ActSpeed ?? act.ActSpeed;
        act.TypeFilters = TypeFilters ?? act.TypeFilters;
        act.FadeToLenth = FadeToLenth ?? act.FadeToLenth;
        act.BackToStand = BackToStand ?? act.BackToStand;
        act.ImmediatelyRun = ImmediatelyRun ?? act.ImmediatelyRun;
        act.IsNotCheckPreLoad = IsNotCheckPreLoad ?? act.IsNotCheckPreLoad;
        act.TargetPos = TargetPos ?? act.TargetPos;
        act.DistanceTowardsCamera = DistanceTowardsCamera ?? act.DistanceTowardsCamera;
        act.ForceLowQuality = ForceLowQuality ?? act.ForceLowQuality;
        act.AudioVolumeMultiplier = AudioVolumeMultiplier ?? act.AudioVolumeMultiplier;
    }

    private static bool IsSound(BrixActComponent? step, List<string> faults)
    {
        var fault = step is null ? "a step is null"
            : AbsurdValues(step).FirstOrDefault() is { } value ? Refusal(step, value)
            : step.FindFault();
        if (fault is not null)
            faults.Add(step is null ? fault : $"{step.GetType().Name}: {fault}");

        return fault is null;
    }

    private static string Refusal(object owner, PropertyInfo value) => $"{value.Name} cannot be {value.GetValue(owner)}";

    private static IEnumerable<PropertyInfo> AbsurdValues(object owner) =>
        owner.GetType().GetProperties().Where(property => property.CanWrite && property.GetValue(owner) switch
        {
            float number => !(MathF.Abs(number) <= Absurd),
            Vector3 vector => !(vector.Length() <= Absurd),
            _ => false,
        });
}
