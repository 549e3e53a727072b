namespace Frameward.Game.Battle.Flow;

public static partial class BattleHelper
{
    /// <summary>The stored form of a record.</summary>
    public static byte[] MsgSerialize<T>(T obj) => RecordCodec.Write(obj);

    public static T MsgDeserialize<T>(byte[] arr) => RecordCodec.Read<T>(arr);
}
