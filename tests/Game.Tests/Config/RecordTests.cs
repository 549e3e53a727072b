/*
 * Fills a record of each concrete config type found by reflection, writes and reads it with
 * RecordCodec and compares both as JSON.
 */
using System.Reflection;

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

        var read = typeof(RecordTests).GetMethod(nameof(Read), BindingFlags.NonPublic | BindingFlags.Static)!.MakeGenericMethod(type);
        object? copy = read.Invoke(null, [RecordCodec.Write(type, record)]);

        // Comparing JSON text compares contents, so a record type needs no Equals of its own, and
        // a difference is readable in the failure.
        Assert.Equal(JsonConvert.SerializeObject(record), JsonConvert.SerializeObject(copy));
    }

    private static T Read<T>(byte[] bytes) => RecordCodec.Read<T>(bytes);
}
