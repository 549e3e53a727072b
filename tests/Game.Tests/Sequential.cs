using System.Reflection;
using Xunit.v3;

// The engine and the battle use global state, so tests cannot run in parallel.
[assembly: Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]
[assembly: ResetGlobalState]

namespace Frameward.Game.Tests.Support;

[AttributeUsage(AttributeTargets.Assembly)]
public sealed class ResetGlobalStateAttribute : BeforeAfterTestAttribute
{
    // Do not reset the state in Before, because that method runs after the constructor of the test class.
    public override void After(MethodInfo methodUnderTest, IXunitTest test) => GlobalStateResetter.Reset();
}
