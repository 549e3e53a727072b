using System.Reflection;
using Xunit.v3;

// The state of the engine layer and of the battle is one for the process, so tests run one after another, and each finds it clean.
[assembly: Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]
[assembly: CleanProcess]

namespace Frameward.Game.Tests.Support;

[AttributeUsage(AttributeTargets.Assembly)]
public sealed class CleanProcessAttribute : BeforeAfterTestAttribute
{
    // Afterwards, since the constructor of a test has already run when Before is called.
    public override void After(MethodInfo methodUnderTest, IXunitTest test) => ProcessState.Reset();
}
