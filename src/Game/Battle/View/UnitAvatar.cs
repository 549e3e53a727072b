namespace Frameward.Game.Battle.View;

public partial class UnitAvatar
{
}

public partial interface IUnitModel
{
}

public partial class UnitAvatarShake
{
}
