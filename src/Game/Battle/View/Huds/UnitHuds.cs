namespace Frameward.Game.Battle.View.Huds;

public abstract partial class UnitHpHud : UnitHud
{
}

public abstract partial class UnitSkillSingHud : UnitHud
{
}

public abstract partial class UnitSkillChargeHud : UnitHud
{
}

public abstract partial class UnitWarnChargeHud : UnitHud
{
}

public abstract partial class UnitWarnMarkHud : UnitHud
{
}

public abstract partial class UnitWordHud : UnitHud
{
}

public abstract partial class UnitNameHud : UnitHud
{
}

public abstract partial class UnitBuffHud : UnitHud
{
}

public abstract partial class UnitBubbletHud : UnitHud
{
}

public abstract partial class UnitBuffIconHud : UnitHud
{
}

public abstract partial class UnitBuffCountHud : UnitHud
{
}

public abstract partial class UnitCountdownHud : UnitHud
{
}

public abstract partial class UnitTextCountdownHud : UnitHud
{
}

public abstract partial class UnitCircleCountdownHud : UnitHud
{
}

public abstract partial class UnitTipHud : UnitHud
{
}

public abstract partial class UnitStatusWarnHud : UnitHud
{
}

public abstract partial class UnitEneryHud : UnitHud
{
}

public enum StatusWarnHudType
{
    Time = 0,
    Custom = 1,
}
