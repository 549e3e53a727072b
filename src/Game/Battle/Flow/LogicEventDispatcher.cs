namespace Frameward.Game.Battle.Flow;

public partial class LogicEventDispatcher
{
}

public enum LOGICEVENT_TYPE
{
    None = 0,
    BattleLoading = 1,
    BattleLoaded = 2,
    Skill_CDEnter = 3,
    Skill_CDFinish = 4,
    Skill_UpdatePhase = 5,
    Skill_SetForbidTime = 6,
    UpdateSkillActionComboPhase = 7,
    Skill_ShowQte = 8,
    ManualBreakTip = 9,
    Skill_CDUpdate = 10,
    HP_Changer = 11,
    OpenTreasureBoxBreak = 12,
    RefreshMiniMap = 13,
    Skill_UpdateJoystick = 14,
    HeroDead = 15,
    HeroRebirth = 16,
    PlayerLevelBattle = 17,
    ActorBreakFreer = 18,
    ActorBeGrabbed = 19,
    UnitDead = 20,
    ActorEndCreate = 21,
    FinishFreeSkill = 22,
    StartFreeSkill = 23,
    UnitAddBuff = 24,
    UnitRemoveBuff = 25,
    BattleChaosValueChange = 26,
    BattleChaoEnterState = 27,
}

public delegate void LogicEventHandler(int type, ReadOnlySpan<EventArg> args);
