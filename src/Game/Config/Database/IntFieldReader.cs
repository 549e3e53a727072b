using System.Reflection;
using System.Text;

namespace Frameward.Game.Config.Database;

/// <summary>Reads an integer field of a record by its name. Used to read the keys of table rows.</summary>
public readonly struct IntFieldReader
{
    private readonly FieldInfo _field;

    public IntFieldReader(Type recordType, string name)
    {
        byte[] key = Encoding.UTF8.GetBytes(name);
        if (Array.Find(RecordField.GetFields(recordType), field => field.Key.AsSpan().SequenceEqual(key)) is not RecordField<int> number)
            throw new ArgumentException($"{recordType.Name} has no integer field \"{name}\"");
        _field = number.FieldInfo;
    }

    public int GetValue(object record) => (int)_field.GetValue(record)!;
}
