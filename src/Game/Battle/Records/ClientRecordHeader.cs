namespace Frameward.Game.Battle.Records;

public partial class ClientRecordHeader
{
}

public partial class OperateRecordData
{
}
