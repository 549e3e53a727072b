namespace Frameward.Engine;

/// <summary>What input does in a frame.</summary>
internal static class InputSystem
{
    /// <summary>Window or input script feed the input; then pointer events reach the interface.</summary>
    public static void Advance() => Input.Advance();

    public static void Reset() => Input.Reset();
}
