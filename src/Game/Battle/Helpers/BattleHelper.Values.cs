using System.Globalization;

namespace Frameward.Game.Battle.Helpers;

// Names, and members that scripts set by name.
public partial class BattleHelper
{
    public static string GetPathLastName(string path) => path[(path.LastIndexOf('/') + 1)..];

    /// <summary>Tables write "-" for no text.</summary>
    public static bool IsStringValid(string? text) => text is not (null or "" or "-");

    public static string FormatString(string name) => name.Replace('\\', '/');

    /// <summary>A name that only begins with a dot has no extension.</summary>
    public static string? EraseExtension(string? name) => name?.LastIndexOf('.') is > 0 and int dot ? name[..dot] : name;

    /// <summary>Sets a public field or adds to it; a truth value is set by any number above 0. False when no such field takes a number.</summary>
    public static bool SetValue(Type type, object? target, string fieldName, int value, bool isAdd)
    {
        if (type.GetField(fieldName) is not { IsLiteral: false } field || field.FieldType is not ({ IsPrimitive: true } or { IsEnum: true }))
            return false;
        int number = isAdd ? Convert.ToInt32(field.GetValue(target), CultureInfo.InvariantCulture) + value : value;
        field.SetValue(target,
            field.FieldType == typeof(bool) ? number > 0 : Convert.ChangeType(number, Type.GetTypeCode(field.FieldType), CultureInfo.InvariantCulture));
        return true;
    }

    /// <summary>The same for a property, which has to be a whole number.</summary>
    public static bool SetValueForProperty(Type type, object? target, string propertyName, int value, bool isAdd)
    {
        if (type.GetProperty(propertyName) is not { CanRead: true, SetMethod.IsPublic: true } property || property.PropertyType != typeof(int))
            return false;
        property.SetValue(target, isAdd ? (int)property.GetValue(target)! + value : value);
        return true;
    }
}
