using BrixGame;
using Stage;

namespace BrixEngine;

/// <summary>Tells the scripts which template an object was made from, whatever it is called later.</summary>
[ForScripts]
public sealed class TemplateConfig : Component
{
    public string TemplateName = "";

    protected override void OnCreate()
    {
        if (string.IsNullOrEmpty(TemplateName))
            TemplateName = Name;
    }
}
