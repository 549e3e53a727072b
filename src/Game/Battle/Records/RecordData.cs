namespace Frameward.Game.Battle.Records;

public static partial class RecordData
{
}
