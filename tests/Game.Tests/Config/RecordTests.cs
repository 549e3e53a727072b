using System.Reflection;
using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Frameward.Game.Config.Tables.Units;
using Newtonsoft.Json;

namespace Frameward.Game.Tests.Config;

public class RecordTests
{
    public static TheoryData<Type> Records => new(typeof(JobConfig).Assembly.GetTypes().Where(type =>
        type.Namespace?.StartsWith("Frameward.Game.Config.Tables") == true && type.Name.EndsWith("Config") &&
        !type.IsNested && !type.IsAbstract && !type.IsSubclassOf(typeof(ConfigContainer))));

    [Theory]
    [MemberData(nameof(Records))]
    public void EveryRecordComesBackFromItsStoredForm(Type type)
    {
        int number = 0;
        object record = Fill(type, ref number);

        var read = typeof(RecordCodec).GetMethod(nameof(RecordCodec.Read))!.MakeGenericMethod(type);
        object? copy = read.Invoke(null, [(ReadOnlyMemory<byte>)RecordCodec.Write(type, record)]);

        Assert.Equal(JsonConvert.SerializeObject(record), JsonConvert.SerializeObject(copy));
    }

    // Every value differs from its neighbours, so that no field can stand in for another.
    private static object Fill(Type type, ref int number)
    {
        number++;
        if (type == typeof(int)) return number * 37 - 500;
        if (type == typeof(float)) return number / 8f;
        if (type == typeof(bool)) return number % 2 == 0;
        if (type == typeof(string)) return "text " + number;
        if (type.IsArray)
        {
            var items = Array.CreateInstance(type.GetElementType()!, 2);
            for (int i = 0; i < items.Length; i++) items.SetValue(Fill(type.GetElementType()!, ref number), i);
            return items;
        }
        object record = Activator.CreateInstance(type)!;
        foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public)) field.SetValue(record, Fill(field.FieldType, ref number));
        return record;
    }
}
