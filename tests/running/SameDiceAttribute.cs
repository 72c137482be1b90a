using System.Reflection;
using Tests.Playing;
using Xunit.v3;

[assembly: Tests.Running.SameDice]

namespace Tests.Running;

/// <summary>The game's dice fall the same way in every run of a test.</summary>
[AttributeUsage(AttributeTargets.Assembly)]
internal sealed class SameDiceAttribute : BeforeAfterTestAttribute
{
    public override void Before(MethodInfo methodUnderTest, IXunitTest test) => SharedDice.Seed(1);
}
