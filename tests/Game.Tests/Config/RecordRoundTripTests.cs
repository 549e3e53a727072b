/*
 * Finds the concrete config record types by reflection, sends a generated value of each through
 * RecordCodec and compares the JSON before and after.
 */
using System.Reflection;

namespace Frameward.Game.Tests.Config;

public class RecordRoundTripTests
{
    public static TheoryData<Type> RecordTypes => new(typeof(JobConfig).Assembly.GetTypes().Where(type =>
        type.Namespace?.StartsWith("Frameward.Game.Config.Tables") == true && type.Name.EndsWith("Config") &&
        !type.IsNested && !type.IsAbstract && !type.IsSubclassOf(typeof(ConfigContainer))));

    [Theory]
    [MemberData(nameof(RecordTypes))]
    public void RecordSurvivesMessagePackRoundTrip(Type type)
    {
        int number = 0;
        object record = TestContentGenerator.CreateTestValue(type, ref number);

        // The type is known only at run time, so the private generic Read has to be closed over it
        // by reflection.
        var read = typeof(RecordRoundTripTests).GetMethod(nameof(Read), BindingFlags.NonPublic | BindingFlags.Static)!.MakeGenericMethod(type);
        object? copy = read.Invoke(null, [RecordCodec.Write(type, record)]);

        Assert.Equal(JsonConvert.SerializeObject(record), JsonConvert.SerializeObject(copy));
    }

    private static T Read<T>(byte[] bytes) => RecordCodec.Read<T>(bytes);
}
