using System.Globalization;

namespace Frameward.Game.Battle.Helpers;

// String helpers, and reflection helpers that let scripts access fields and properties by name.
public partial class BattleHelper
{
    public static string GetPathLastName(string path) => path[(path.LastIndexOf('/') + 1)..];

    /// <summary>Returns whether a string has a value. Config tables use "-" as an empty value.</summary>
    public static bool IsStringValid(string? text) => text is not (null or "" or "-");

    public static string FormatString(string name) => name.Replace('\\', '/');

    /// <summary>Removes the last extension from a file name. A leading dot, as in ".cfg", does not start an extension.</summary>
    public static string? EraseExtension(string? name) => name?.LastIndexOf('.') is > 0 and int dot ? name[..dot] : name;

    /// <summary>Sets a public numeric, enum or bool field by name, or adds to it if <c>isAdd</c> is true. Returns false if there is no such field.</summary>
    public static bool SetValue(Type type, object? target, string fieldName, int value, bool isAdd)
    {
        if (type.GetField(fieldName) is not { IsLiteral: false } field || field.FieldType is not ({ IsPrimitive: true } or { IsEnum: true }))
            return false;
        int number = isAdd ? Convert.ToInt32(field.GetValue(target), CultureInfo.InvariantCulture) + value : value;
        field.SetValue(target,
            field.FieldType == typeof(bool) ? number > 0 : Convert.ChangeType(number, Type.GetTypeCode(field.FieldType), CultureInfo.InvariantCulture));
        return true;
    }

    /// <summary>Sets or increases a public int property by name. Returns false if there is no such property.</summary>
    public static bool SetValueForProperty(Type type, object? target, string propertyName, int value, bool isAdd)
    {
        if (type.GetProperty(propertyName) is not { CanRead: true, SetMethod.IsPublic: true } property || property.PropertyType != typeof(int))
            return false;
        property.SetValue(target, isAdd ? (int)property.GetValue(target)! + value : value);
        return true;
    }
}
