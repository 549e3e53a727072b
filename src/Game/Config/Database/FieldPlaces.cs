using System.Reflection;
using System.Reflection.Emit;
using System.Runtime.CompilerServices;
using System.Text;

namespace Frameward.Game.Config.Database;

/// <summary>
/// Finds where the fields of a class lie in its objects, once per class, so that table-driven code reads and writes them
/// in place: without boxing, and without compiling a method for each of some thousand fields.
/// </summary>
internal static class FieldPlaces
{
    private sealed class Body { public byte First; }

    private static readonly FieldInfo _first = typeof(Body).GetField(nameof(Body.First))!;

    /// <summary>The distance of each field from the start of an object's data.</summary>
    public static nint[] Of(ReadOnlySpan<FieldInfo> fields)
    {
        var method = new DynamicMethod("FieldPlaces", null, [typeof(object), typeof(nint[])], typeof(FieldPlaces).Module, skipVisibility: true);
        var il = method.GetILGenerator();
        for (int i = 0; i < fields.Length; i++)
        {
            il.Emit(OpCodes.Ldarg_1);
            il.Emit(OpCodes.Ldc_I4, i);
            il.Emit(OpCodes.Ldarg_0);
            il.Emit(OpCodes.Ldflda, fields[i]);
            il.Emit(OpCodes.Ldarg_0);
            il.Emit(OpCodes.Ldflda, _first);
            il.Emit(OpCodes.Sub);
            il.Emit(OpCodes.Stelem_I);
        }
        il.Emit(OpCodes.Ret);
        var places = new nint[fields.Length];
        method.CreateDelegate<Action<object, nint[]>>()(new Body(), places);
        return places;
    }

    /// <summary>The field at a place; the caller answers for the object's class and the field's type.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static ref T At<T>(object target, nint place) =>
        ref Unsafe.As<byte, T>(ref Unsafe.AddByteOffset(ref Unsafe.As<Body>(target).First, place));
}

/// <summary>A whole-number field of a record class, found by name: what key columns are read with.</summary>
public readonly struct NumberField
{
    private readonly nint _place;

    public NumberField(Type recordType, string name)
    {
        byte[] key = Encoding.UTF8.GetBytes(name);
        if (Array.Find(RecordField.Of(recordType), field => field.Key.AsSpan().SequenceEqual(key)) is not RecordField<int> number)
            throw new ArgumentException($"{recordType.Name} has no whole-number field \"{name}\"");
        _place = number.Place;
    }

    public int Of(object record) => FieldPlaces.At<int>(record, _place);
}
