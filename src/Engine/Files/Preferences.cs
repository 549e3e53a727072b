namespace Frameward.Engine;

/// <summary>Small settings that outlive the program. Any thread may use them.</summary>
public static class Preferences
{
    public static void Save() { }

    internal static void SaveIfChanged() { }

    internal static void Reset() { }
}
