namespace Frameward.Engine;

/// <summary>Updates the input once per frame.</summary>
internal static class InputSystem
{
    /// <summary>Processes input from the window and the input script, then sends pointer events to the UI.</summary>
    public static void Advance() => Input.Advance();

    public static void Reset() => Input.Reset();
}
