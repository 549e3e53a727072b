using System.Buffers;
using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text;
using MessagePack;

namespace Frameward.Game.Config.Database;

/// <summary>
/// Reads and writes records as MessagePack maps from field names to values. Unknown keys are ignored, and missing fields keep their default values.
/// </summary>
public static class RecordCodec
{
    public static byte[] Write<T>(T value)
    {
        var buffer = new ArrayBufferWriter<byte>();
        var writer = new MessagePackWriter(buffer);
        ValueCodec<T>.Default.Write(ref writer, value);
        writer.Flush();
        return buffer.WrittenSpan.ToArray();
    }

    public static byte[] Write(Type type, object? value)
    {
        var buffer = new ArrayBufferWriter<byte>();
        var writer = new MessagePackWriter(buffer);
        ValueCodec.GetCodec(type).WriteObject(ref writer, value);
        writer.Flush();
        return buffer.WrittenSpan.ToArray();
    }

    /// <exception cref="MessagePackSerializationException">The data is not a valid record. The message contains the name of the type.</exception>
    public static T Read<T>(ReadOnlyMemory<byte> bytes)
    {
        var reader = new MessagePackReader(bytes);
        try
        {
            return ValueCodec<T>.Default.Read(ref reader);
        }
        catch (Exception e) when (e is MessagePackSerializationException or EndOfStreamException or OverflowException)
        {
            throw new MessagePackSerializationException($"{typeof(T).Name} is damaged at byte {reader.Consumed}: {e.Message}", e);
        }
    }
}

/// <summary>Reads and writes values of a single type.</summary>
internal abstract class ValueCodec
{
    public abstract object? ReadObject(ref MessagePackReader reader);
    public abstract void WriteObject(ref MessagePackWriter writer, object? value);

    public static ValueCodec GetCodec(Type type) =>
        (ValueCodec)typeof(ValueCodec<>).MakeGenericType(type).GetField(nameof(ValueCodec<int>.Default))!.GetValue(null)!;

    protected static ValueCodec CreateCodec(Type type)
    {
        if (type == typeof(int))
            return new IntCodec();
        if (type == typeof(float))
            return new FloatCodec();
        if (type == typeof(bool))
            return new BoolCodec();
        if (type == typeof(string))
            return new StringCodec();
        if (type.IsEnum && Enum.GetUnderlyingType(type) == typeof(int))
            return CreateGenericCodec(typeof(EnumCodec<>), type);
        if (type.IsSZArray)
            return CreateGenericCodec(typeof(ArrayCodec<>), type.GetElementType()!);
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
            return CreateGenericCodec(typeof(ListCodec<>), type.GetGenericArguments());
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Dictionary<,>))
            return CreateGenericCodec(typeof(DictionaryCodec<,>), type.GetGenericArguments());
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(ValueTuple<,>))
            return CreateGenericCodec(typeof(PairCodec<,>), type.GetGenericArguments());
        if (type.IsDefined(typeof(KnownTypesAttribute), false))
            return CreateGenericCodec(typeof(PolymorphicCodec<>), type);
        if (type.IsClass && !type.IsAbstract && type.GetConstructor([]) != null)
            return CreateGenericCodec(typeof(ClassCodec<>), type);
        throw new NotSupportedException($"Records cannot hold a {type}");
    }

    private static ValueCodec CreateGenericCodec(Type codec, params Type[] arguments) =>
        (ValueCodec)Activator.CreateInstance(codec.MakeGenericType(arguments))!;
}

internal abstract class ValueCodec<T> : ValueCodec
{
    public static readonly ValueCodec<T> Default = (ValueCodec<T>)CreateCodec(typeof(T));

    public abstract T Read(ref MessagePackReader reader);
    public abstract void Write(ref MessagePackWriter writer, T value);

    public sealed override object? ReadObject(ref MessagePackReader reader) => Read(ref reader);
    public sealed override void WriteObject(ref MessagePackWriter writer, object? value) => Write(ref writer, (T)value!);
}

internal sealed class IntCodec : ValueCodec<int>
{
    public override int Read(ref MessagePackReader reader) => reader.ReadInt32();
    public override void Write(ref MessagePackWriter writer, int value) => writer.Write(value);
}

internal sealed class FloatCodec : ValueCodec<float>
{
    public override float Read(ref MessagePackReader reader) => reader.ReadSingle();
    public override void Write(ref MessagePackWriter writer, float value) => writer.Write(value);
}

internal sealed class BoolCodec : ValueCodec<bool>
{
    public override bool Read(ref MessagePackReader reader) => reader.ReadBoolean();
    public override void Write(ref MessagePackWriter writer, bool value) => writer.Write(value);
}

internal sealed class StringCodec : ValueCodec<string?>
{
    public override string? Read(ref MessagePackReader reader) => reader.ReadString();
    public override void Write(ref MessagePackWriter writer, string? value) => writer.Write(value);
}

internal sealed class EnumCodec<T> : ValueCodec<T> where T : struct, Enum
{
    public override T Read(ref MessagePackReader reader)
    {
        int value = reader.ReadInt32();
        return Unsafe.As<int, T>(ref value);
    }

    public override void Write(ref MessagePackWriter writer, T value) => writer.Write(Unsafe.As<T, int>(ref value));
}

internal sealed class ArrayCodec<T> : ValueCodec<T[]?>
{
    private readonly ValueCodec<T> _itemCodec = ValueCodec<T>.Default;

    public override T[]? Read(ref MessagePackReader reader)
    {
        if (reader.TryReadNil())
            return null;
        var items = new T[reader.ReadArrayHeader()];
        for (int i = 0; i < items.Length; i++)
            items[i] = _itemCodec.Read(ref reader);
        return items;
    }

    public override void Write(ref MessagePackWriter writer, T[]? value)
    {
        if (value == null)
        {
            writer.WriteNil();
            return;
        }
        writer.WriteArrayHeader(value.Length);
        foreach (var item in value)
            _itemCodec.Write(ref writer, item);
    }
}

internal sealed class ListCodec<T> : ValueCodec<List<T>?>
{
    private readonly ValueCodec<T> _itemCodec = ValueCodec<T>.Default;

    public override List<T>? Read(ref MessagePackReader reader)
    {
        if (reader.TryReadNil())
            return null;
        int count = reader.ReadArrayHeader();
        var items = new List<T>(count);
        for (int i = 0; i < count; i++)
            items.Add(_itemCodec.Read(ref reader));
        return items;
    }

    public override void Write(ref MessagePackWriter writer, List<T>? value)
    {
        if (value == null)
        {
            writer.WriteNil();
            return;
        }
        writer.WriteArrayHeader(value.Count);
        foreach (var item in value)
            _itemCodec.Write(ref writer, item);
    }
}

internal sealed class DictionaryCodec<TKey, TValue> : ValueCodec<Dictionary<TKey, TValue>?> where TKey : notnull
{
    private readonly ValueCodec<TKey> _keyCodec = ValueCodec<TKey>.Default;
    private readonly ValueCodec<TValue> _valueCodec = ValueCodec<TValue>.Default;

    public override Dictionary<TKey, TValue>? Read(ref MessagePackReader reader)
    {
        if (reader.TryReadNil())
            return null;
        int count = reader.ReadMapHeader();
        var entries = new Dictionary<TKey, TValue>(count);
        for (int i = 0; i < count; i++)
        {
            var key = _keyCodec.Read(ref reader);
            entries[key] = _valueCodec.Read(ref reader);
        }
        return entries;
    }

    public override void Write(ref MessagePackWriter writer, Dictionary<TKey, TValue>? value)
    {
        if (value == null)
        {
            writer.WriteNil();
            return;
        }
        writer.WriteMapHeader(value.Count);
        foreach (var (key, item) in value)
        {
            _keyCodec.Write(ref writer, key);
            _valueCodec.Write(ref writer, item);
        }
    }
}

internal sealed class PairCodec<T1, T2> : ValueCodec<(T1, T2)>
{
    public override (T1, T2) Read(ref MessagePackReader reader)
    {
        if (reader.ReadArrayHeader() != 2)
            throw new MessagePackSerializationException("a pair must have two values");
        return (ValueCodec<T1>.Default.Read(ref reader), ValueCodec<T2>.Default.Read(ref reader));
    }

    public override void Write(ref MessagePackWriter writer, (T1, T2) value)
    {
        writer.WriteArrayHeader(2);
        ValueCodec<T1>.Default.Write(ref writer, value.Item1);
        ValueCodec<T2>.Default.Write(ref writer, value.Item2);
    }
}

/// <summary>Stores a record as a map with one entry per field.</summary>
internal sealed class ClassCodec<T> : ValueCodec<T?> where T : class, new()
{
    /// <summary>The maximum nesting depth of records. Without this limit, corrupt data could cause a stack overflow.</summary>
    private const int MaxDepth = 500;

    private readonly RecordField[] _fields = RecordField.GetFields(typeof(T));

    public override T? Read(ref MessagePackReader reader)
    {
        if (reader.TryReadNil())
            return null;
        if (++reader.Depth > MaxDepth)
            throw new MessagePackSerializationException($"records are nested more than {MaxDepth} levels deep");
        int count = reader.ReadMapHeader();
        var record = new T();
        int nextIndex = 0;
        for (int i = 0; i < count; i++)
        {
            if (!reader.TryReadStringSpan(out var key))
                throw new MessagePackSerializationException("a key is not a string");
            int fieldIndex = FindFieldIndex(key, nextIndex);
            if (fieldIndex < 0 || !_fields[fieldIndex].ShouldDeserialize)
            {
                reader.Skip();
                if (fieldIndex >= 0)
                    nextIndex = fieldIndex + 1;
                continue;
            }
            _fields[fieldIndex].Read(ref reader, record);
            nextIndex = fieldIndex + 1;
        }
        reader.Depth--;
        return record;
    }

    public override void Write(ref MessagePackWriter writer, T? value)
    {
        if (value == null)
        {
            writer.WriteNil();
            return;
        }
        writer.WriteMapHeader(_fields.Length);
        foreach (var field in _fields)
        {
            writer.WriteString(field.Key);
            field.Write(ref writer, value);
        }
    }

    // Returns the index of the field with the given key, or -1. Starts the search at nextIndex, because fields are usually stored in declaration order.
    private int FindFieldIndex(ReadOnlySpan<byte> key, int nextIndex)
    {
        for (int i = nextIndex; i < _fields.Length; i++)
            if (key.SequenceEqual(_fields[i].Key))
                return i;
        for (int i = 0; i < nextIndex; i++)
            if (key.SequenceEqual(_fields[i].Key))
                return i;
        return -1;
    }
}

/// <summary>
/// Stores an object as an array of two elements: the index of its class in <see cref="KnownTypesAttribute"/>, and the object's data. The index always takes
/// five bytes, even if it is small.
/// </summary>
internal sealed class PolymorphicCodec<T> : ValueCodec<T?> where T : class
{
    private readonly Type[] _classes;
    private readonly ValueCodec?[] _codecs;

    public PolymorphicCodec()
    {
        _classes = typeof(T).GetCustomAttribute<KnownTypesAttribute>(false)!.Classes;
        _codecs = new ValueCodec?[_classes.Length];
    }

    public override T? Read(ref MessagePackReader reader)
    {
        if (reader.TryReadNil())
            return null;
        if (reader.ReadArrayHeader() != 2)
            throw new MessagePackSerializationException("Invalid Union data was detected. Type:global::" + typeof(T).Name);
        int tag = reader.ReadInt32();
        if ((uint)tag < (uint)_classes.Length)
            return (T?)GetCodecForTag(tag).ReadObject(ref reader);
        reader.Skip();
        return null;
    }

    public override void Write(ref MessagePackWriter writer, T? value)
    {
        int tag = value == null ? -1 : Array.IndexOf(_classes, value.GetType());
        if (tag < 0)
        {
            writer.WriteNil();
            return;
        }
        writer.WriteArrayHeader(2);
        writer.WriteInt32(tag);
        GetCodecForTag(tag).WriteObject(ref writer, value);
    }

    // Creates the codec for a class on first use, so that no codec is created for a class that never occurs in the data.
    private ValueCodec GetCodecForTag(int tag) => _codecs[tag] ??= GetCodec(_classes[tag]);
}

/// <summary>A record field and its key in the serialized map.</summary>
internal abstract class RecordField(byte[] key, bool isReadable)
{
    private static readonly ConcurrentDictionary<Type, RecordField[]> _fieldsByType = new();

    public byte[] Key { get; } = key;
    /// <summary>Whether the field is restored when a record is deserialized. False for auto-properties, which are serialized but never read back.</summary>
    public bool ShouldDeserialize { get; } = isReadable;

    public abstract void Read(ref MessagePackReader reader, object record);
    public abstract void Write(ref MessagePackWriter writer, object record);

    /// <summary>
    /// Returns the fields in the order in which they are serialized: auto-properties, then the fields of the class, then those of its base classes.
    /// </summary>
    public static RecordField[] GetFields(Type type) => _fieldsByType.GetOrAdd(type, FindFields);

    private static RecordField[] FindFields(Type type)
    {
        var members = new List<(FieldInfo field, string name, bool isRead)>();
        foreach (var property in type.GetProperties(BindingFlags.Instance | BindingFlags.Public).OrderBy(p => p.MetadataToken))
            if (property.DeclaringType!.GetField($"<{property.Name}>k__BackingField", BindingFlags.Instance | BindingFlags.NonPublic) is { } backingField)
                members.Add((backingField, property.Name, false));
        for (var declaring = type; declaring != null; declaring = declaring.BaseType)
            foreach (var field in declaring.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly).OrderBy(f => f.MetadataToken))
                if (!field.IsDefined(typeof(JsonOnlyAttribute)))
                    members.Add((field, field.Name, true));

        return members.Select(m => (RecordField)Activator.CreateInstance(
            typeof(RecordField<>).MakeGenericType(m.field.FieldType), Encoding.UTF8.GetBytes(m.name), m.isRead, m.field)!).ToArray();
    }
}

internal sealed class RecordField<T>(byte[] key, bool isReadable, FieldInfo info) : RecordField(key, isReadable)
{
    public FieldInfo FieldInfo => info;
    private ValueCodec<T>? _codec;

    // Initialized on first use, because a record class can have a field of its own type. The codec of the class does not exist yet when the codecs of its
    // fields are created.
    private ValueCodec<T> Codec => _codec ??= ValueCodec<T>.Default;

    public override void Read(ref MessagePackReader reader, object record) => info.SetValue(record, Codec.Read(ref reader));

    public override void Write(ref MessagePackWriter writer, object record) => Codec.Write(ref writer, (T)info.GetValue(record)!);
}
