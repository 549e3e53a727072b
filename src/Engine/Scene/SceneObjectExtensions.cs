using System.Diagnostics.CodeAnalysis;

namespace Frameward.Engine;

/// <summary>Checks whether an object or component is neither null nor destroyed.</summary>
public static class SceneObjectExtensions
{
    public static bool Exists([NotNullWhen(true)] this SceneObject? o) => o is { IsAlive: true };

    public static bool Exists([NotNullWhen(true)] this Component? c) => c is { IsAlive: true };
}
