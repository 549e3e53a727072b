/*
 * Translates raylib key codes to engine keys through an array that the static field initialiser
 * builds once. CreateTable fills it in layers, first printable characters, then consecutive
 * ranges, then single keys, so a later entry replaces an earlier one for the same code. After that
 * GetKey only reads it, and InputDevices skips key presses for which it returns Key.None.
 */
using Raylib_cs;

namespace Frameward.Desktop.Host;

/// <summary>Maps key codes of the graphics library to engine keys.</summary>
internal static class KeyCodeMap
{
    private static readonly Key[] KeysByCode = CreateTable();

    /// <summary>
    /// Codes outside the table, including negative ones, give Key.None instead of an index
    /// exception.
    /// </summary>
    public static Key GetKey(int code) => code >= 0 && code < KeysByCode.Length ? KeysByCode[code] : Key.None;

    private static Key[] CreateTable()
    {
        // KeyboardMenu is the highest code written below, so the extra 1 makes it the last valid
        // index. Slots that nothing writes keep the default Key value.
        var keys = new Key[(int)KeyboardKey.KeyboardMenu + 1];
        // Both enums use character codes for printable keys, but letters are upper-case in raylib and lower-case in the engine.
        for (int code = 32; code < 97; code++)
            keys[code] = (Key)(code is >= 'A' and <= 'Z' ? code + 32 : code);
        // Grave is character 96, the last code of the loop above, so this has to come later to
        // replace the copied value.
        keys[(int)KeyboardKey.Grave] = Key.BackQuote;
        MapRange(KeyboardKey.F1, Key.F1, 12);
        MapRange(KeyboardKey.Kp0, Key.Keypad0, 10);
        (KeyboardKey, Key)[] others =
        [
            (KeyboardKey.Escape, Key.Escape), (KeyboardKey.Enter, Key.Return), (KeyboardKey.Tab, Key.Tab), (KeyboardKey.Backspace, Key.Backspace),
            (KeyboardKey.Insert, Key.Insert), (KeyboardKey.Delete, Key.Delete), (KeyboardKey.Home, Key.Home), (KeyboardKey.End, Key.End),
            (KeyboardKey.PageUp, Key.PageUp), (KeyboardKey.PageDown, Key.PageDown),
            (KeyboardKey.Right, Key.RightArrow), (KeyboardKey.Left, Key.LeftArrow), (KeyboardKey.Down, Key.DownArrow), (KeyboardKey.Up, Key.UpArrow),
            (KeyboardKey.CapsLock, Key.CapsLock), (KeyboardKey.ScrollLock, Key.ScrollLock), (KeyboardKey.NumLock, Key.NumLock), (KeyboardKey.Pause, Key.Pause),
            (KeyboardKey.LeftShift, Key.LeftShift), (KeyboardKey.RightShift, Key.RightShift), (KeyboardKey.LeftControl, Key.LeftControl),
            (KeyboardKey.RightControl, Key.RightControl), (KeyboardKey.LeftAlt, Key.LeftAlt),
            (KeyboardKey.RightAlt, Key.RightAlt), (KeyboardKey.KeyboardMenu, Key.Menu),
            (KeyboardKey.KpDecimal, Key.KeypadPeriod), (KeyboardKey.KpDivide, Key.KeypadDivide), (KeyboardKey.KpMultiply, Key.KeypadMultiply),
            (KeyboardKey.KpSubtract, Key.KeypadMinus), (KeyboardKey.KpAdd, Key.KeypadPlus),
            (KeyboardKey.KpEnter, Key.KeypadEnter), (KeyboardKey.KpEqual, Key.KeypadEquals),
        ];
        foreach (var (code, key) in others)
            keys[(int)code] = key;
        return keys;

        // Needs consecutive values in both enums: for F1 with a count of 12, i = 4 maps F5 to F5.
        void MapRange(KeyboardKey first, Key key, int count)
        {
            for (int i = 0; i < count; i++)
                keys[(int)first + i] = key + i;
        }
    }
}
