namespace Frameward.Game.Battle.View.Huds;

public partial class UnitHudManager
{
}

public enum HUD_TYPE
{
    HP = 0,
    SkillSing = 1,
    SkillCharge = 2,
    SkillSpell = 3,
    WarnCharge = 4,
    WarnExMark = 5,
    Word = 6,
    Name = 7,
    Title = 8,
    Transform = 9,
    Reconnect = 10,
    Buff = 11,
    Bubblet = 12,
    BuffIcon = 13,
    Countdown = 14,
    Tip = 15,
    CircleCountdown = 16,
    StatusWarn = 17,
    BuffCount = 18,
    TextCountdown = 19,
    Energy = 20,
}
