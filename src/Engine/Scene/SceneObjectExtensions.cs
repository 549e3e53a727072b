using System.Diagnostics.CodeAnalysis;

namespace Frameward.Engine;

/// <summary>Asks in one word whether something is there: not null and not destroyed.</summary>
public static class SceneObjectExtensions
{
    public static bool Exists([NotNullWhen(true)] this SceneObject? o) => o is { IsAlive: true };

    public static bool Exists([NotNullWhen(true)] this Component? c) => c is { IsAlive: true };
}
