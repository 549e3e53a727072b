namespace Frameward.Game.Battle.FrameSync;

public static partial class FrameSyncDefine
{
}
