using System.Reflection;
using Xunit.v3;

// The engine and the battle use global state, so the tests run one after another, and the state is reset after each test.
[assembly: Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]
[assembly: ResetGlobalState]

namespace Frameward.Game.Tests.Support;

[AttributeUsage(AttributeTargets.Assembly)]
public sealed class ResetGlobalStateAttribute : BeforeAfterTestAttribute
{
    // Reset the state after each test instead of before it, because Before is only called after the constructor of the test class has run.
    public override void After(MethodInfo methodUnderTest, IXunitTest test) => GlobalStateResetter.Reset();
}
