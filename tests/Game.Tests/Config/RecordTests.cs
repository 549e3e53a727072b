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
        object record = SampleContent.Fill(type, ref number);

        var read = typeof(RecordCodec).GetMethod(nameof(RecordCodec.Read))!.MakeGenericMethod(type);
        object? copy = read.Invoke(null, [(ReadOnlyMemory<byte>)RecordCodec.Write(type, record)]);

        Assert.Equal(JsonConvert.SerializeObject(record), JsonConvert.SerializeObject(copy));
    }
}
