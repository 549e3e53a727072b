using System.Diagnostics.CodeAnalysis;

namespace Frameward.Engine;

/// <summary>Asks in one word whether something is there: not null and not destroyed.</summary>
public static class Life
{
    public static bool Exists([NotNullWhen(true)] this SceneObject? o) => o is { Alive: true };

    public static bool Exists([NotNullWhen(true)] this Component? c) => c is { Alive: true };
}
