namespace Frameward.Game.Battle.View;

public static partial class BattleQualitySetting
{
}
