namespace Stage;

/// <summary>Chooses clips by parameters: of its rules the first that holds says what the <see cref="ClipPlayer"/> beside it plays.</summary>
public sealed class Animator : Behaviour
{
    private readonly Dictionary<string, float> parameters = [];
    private AnimatorRule? current;
    private bool hasChanged = true;

    public List<AnimatorRule> Rules { get; set; } = [];

    public void SetFloat(string name, float value)
    {
        parameters[name] = value;
        hasChanged = true;
    }

    public void SetInt(string name, int value) => SetFloat(name, value);

    public void SetBool(string name, bool value) => SetFloat(name, value ? 1 : 0);

    /// <summary>The parameter's value; 0 when it was never set.</summary>
    public float GetFloat(string name) => parameters.GetValueOrDefault(name);

    protected internal override void OnUpdate()
    {
        if (!hasChanged)
            return;
        hasChanged = false;
        foreach (var rule in Rules)
        {
            var value = GetFloat(rule.Parameter);
            if (value < rule.Min || value > rule.Max)
                continue;
            if (rule != current)
                Get<ClipPlayer>()?.CrossFade(rule.Clip, rule.Fade);
            current = rule;
            return;
        }
        current = null;
    }
}
