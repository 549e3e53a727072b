namespace Frameward.Game.Battle.View.Huds;

public abstract partial class UnitHud
{
}

public abstract partial class DropHud
{
}
