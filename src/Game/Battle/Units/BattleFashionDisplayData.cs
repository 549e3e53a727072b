namespace Frameward.Game.Battle.Units;

public partial struct BattleFashionDisplayData
{
}

public partial struct BattleFashionEff
{
}
