using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Config.Kinds;

/// <summary>What happens to a unit, as its own listeners hear it.</summary>
/// <remarks>
/// Units, projectiles among them, come as entity ids, and places in position units. A skill comes as its id at the level at which it is cast, and an
/// initial id stands for all of its levels. A skill hash names the unit's skill, a cast the one time that it was cast.
/// </remarks>
public enum BATTLE_UNIT_EVENT
{
    None = 0,
    /// <summary>It was hurt. The hit shows scripts nothing: theirs is <see cref="OnLuaHurted"/>.</summary>
    [EventArguments("hit")] OnHurted = 1,
    /// <summary>In the air it stops rising.</summary>
    [EventArguments] OnMoveTop = 2,
    /// <summary>It comes down from the air.</summary>
    [EventArguments] OnHitGround = 3,
    /// <summary>Its hit is about to damage a target.</summary>
    [EventArguments("target", "skill", "skill hash")] OnHitLua = 4,
    /// <summary>Its projectile has come to the end of its way. The side is 1 along +x, else 0; of one that circles 90 or 270.</summary>
    [EventArguments("x", "y", "z", "skill", "battle effect", "side", "projectile")] OnLuaMoveEnd = 5,
    /// <summary>It casts the skill of the attack button.</summary>
    [EventArguments("skill")] OnLuaNormalAttack = 6,
    /// <summary>It hits with a skill of the attack button.</summary>
    [EventArguments("target", "skill")] OnLuaNormalAttackToTarget = 7,
    /// <summary>It kills with a skill of the attack button.</summary>
    [EventArguments("target", "skill")] OnLuaNormalAttackKill = 8,
    /// <summary>Its hit has damaged a target.</summary>
    [EventArguments("target", "skill", "skill hash", "the unit itself", "battle effect", nameof(DAMAGE_TYPE), nameof(DAMAGE_ELEMENT_TYPE),
        "damage in shown HP as a 64-bit value",
        "2 for a normal or 3 for a critical hit")]
    OnLuaHurtTarget = 9,
    /// <summary>The hero has been made. It comes once: each room tells <see cref="OnEnterScene"/>.</summary>
    [EventArguments] OnLuaHeroInited = 10,
    OnLuaShapeShiftIn = 11,
    OnLuaShapeShiftOut = 12,
    /// <summary>A new life puts on a piece of equipment. Its own scripts begin later: only those of others hear it.</summary>
    [EventArguments("id", "whether that is a weapon")] OnLuaPutOnEquip = 13,
    OnLuaPutOffEquip = 14,
    /// <summary>A cast is over or was broken off. Of a chain only the last one tells it, and those that were over before the next began.</summary>
    [EventArguments("caster", "skill hash", "skill", "initial id", "cast")] OnLuaSkillFreeFinish = 15,
    /// <summary>A cast was broken off.</summary>
    [EventArguments("skill", "initial id", "cast", "skill hash")] OnLuaSkillBreak = 16,
    /// <summary>A cast was broken off.</summary>
    [EventArguments("skill hash", "caster")] OnSkillBreakHash = 17,
    /// <summary>Its projectile meets a unit.</summary>
    [EventArguments("target", "skill hash", "heading in degrees", "skill", "battle effect", "projectile")] OnTrajectoryHit = 18,
    /// <summary>Its hit has taken a target's last HP. One death can raise it twice.</summary>
    [EventArguments("target")] OnTargetUnitDeath = 19,
    /// <summary>The party steps through a portal.</summary>
    [EventArguments] BattlePortalTransfer = 20,
    BattlePortalOver = 21,
    EnterIdleState = 22,
    /// <summary>It fires a projectile.</summary>
    [EventArguments("skill hash", "skill", "projectile")] OnTrajectoryStart = 23,
    /// <summary>Raised on a region.</summary>
    [EventArguments("who has stepped in")] OnEnterBattleRegion = 24,
    /// <summary>Raised on a region.</summary>
    [EventArguments("who has left")] OnExitBattleRegion = 25,
    /// <summary>A hit has damaged it. Other losses of HP, as by a bleeding, do not tell this.</summary>
    [EventArguments("attacker", "skill", nameof(DAMAGE_TYPE), "damage in shown HP as a 64-bit value")] OnLuaHurted = 26,
    /// <summary>A hit is about to damage it.</summary>
    [EventArguments("attacker", "skill", "cast", "skill hash")] OnLuaPreHurted = 27,
    /// <summary>A hit has missed it or was avoided.</summary>
    [EventArguments("attacker", "skill", "cast", "skill hash")] OnLuaFinishPreHurted = 28,
    /// <summary>Its hit has missed.</summary>
    [EventArguments("target", "skill", "skill hash")] OnLuaHitMiss = 29,
    /// <summary>It begins to do something else.</summary>
    [EventArguments("ACTION_STATE")] OnLuaEnterActionState = 30,
    /// <summary>It ends what it was doing.</summary>
    [EventArguments("ACTION_STATE")] OnLuaExitActionState = 31,
    /// <summary>A grab has carried it to where it wanted it.</summary>
    [EventArguments("who holds it")] OnLuaBeGrabShake = 32,
    /// <summary>A grab throws it.</summary>
    [EventArguments] OnLuaBeGrabEnd = 33,
    OnLuaBeGrabBreak = 34,
    /// <summary>It begins a cast.</summary>
    [EventArguments("skill", "skill hash", "script type of the skill", "cast", "initial id")] OnLuaFreeSkill = 35,
    /// <summary>
    /// The player or the AI asks whether a follow-up can be cast that is not enabled, also without a press. Who enables it now allows the cast.
    /// </summary>
    [EventArguments("skill")] OnLuaQteCheck = 36,
    /// <summary>Lying, it gets on its knees.</summary>
    [EventArguments] OnEnterLyingCrouch = 37,
    /// <summary>It no longer kneels.</summary>
    [EventArguments] OnExitLyingCrouch = 38,
    /// <summary>It has lost a buff.</summary>
    [EventArguments("buff", nameof(BUFF_TYPE), "caster")] OnBuffRemoved = 39,
    /// <summary>It dies.</summary>
    [EventArguments] OnSelfWillDead = 40,
    /// <summary>A monster has died that tells it so by BroadcastDeadMsgToUnit.</summary>
    [EventArguments("kind", "monster", "its x", "0", "its z")] OnOtherDead = 41,
    /// <summary>It has survived damage, and all that the hit does is done.</summary>
    [EventArguments("attacker", "skill")] OnLuaFinishHurt = 42,
    /// <summary>A cast is over, and what waited for that has been told.</summary>
    [EventArguments] OnSkillControlFinish = 43,
    /// <summary>The hero enters a room.</summary>
    [EventArguments("type of the room")] OnEnterScene = 44,
    /// <summary>The black screen before the fight is gone.</summary>
    [EventArguments] BattleFinishBlackScreen = 45,
    /// <summary>The hero lives again, without what scripts had changed of its attributes and skills. They can change them anew now.</summary>
    [EventArguments("type of the room")] OnRebirthFinish = 46,
    /// <summary>It has called a job summon into the room. Both skills are 0 when a script has called it.</summary>
    [EventArguments("monster", "initial id of the skill", "kind", "skill")] OnSummonMonster = 47,
    /// <summary>One of its skills has changed its level or what it is cast as.</summary>
    [EventArguments("initial id")] OnSkillIdChange = 48,
    /// <summary>Raised on a job summon of a skill: it is ready and has its master.</summary>
    [EventArguments] OnMasterSet = 49,
    /// <summary>A cooldown is over.</summary>
    [EventArguments("initial id of the skill", "its level")] OnSkillCDEnd = 50,
    /// <summary>It is ready to take part.</summary>
    [EventArguments] OnCreateFinish = 51,
    /// <summary>Its hit breaks off what the target is casting.</summary>
    [EventArguments("target", "skill", "skill hash")] OnBreakSkillHurt = 52,
    /// <summary>It, or a job summon of its own, has killed with a skill.</summary>
    [EventArguments("target", "skill")] OnLuaSkillKill = 53,
    /// <summary>It begins to charge a skill.</summary>
    [EventArguments("skill")] OnLuaStartSkillCharge = 54,
    /// <summary>It no longer charges a skill.</summary>
    [EventArguments("skill", "initial id")] OnLuaEndSkillCharge = 55,
    /// <summary>Its HP has changed. What a protection or a rebirth gives it is not counted.</summary>
    [EventArguments("by how much as stored")] OnLuaHpChange = 56,
    /// <summary>A job summon that a skill has called is gone.</summary>
    [EventArguments("skill")] OnSummonMonsterDead = 57,
    /// <summary>A protection has saved it from death.</summary>
    [EventArguments("uid of the script that gave it")] OnLuaActiveDeathProtection = 58,
    /// <summary>It has got a buff.</summary>
    [EventArguments("buff", nameof(BUFF_TYPE), "caster", "skill", "duration in ms")] OnBuffAdd = 59,
    /// <summary>Its skill has hit and not killed.</summary>
    [EventArguments("target", "skill")] OnLuaSkillNotKill = 60,
    /// <summary>Its skill is about to change a target's HP.</summary>
    [EventArguments("target", "skill")] OnLuaSkillStartChangeHp = 61,
    /// <summary>Its projectile is gone.</summary>
    [EventArguments("skill hash", "skill", "projectile")] OnTrajectoryDispose = 62,
    /// <summary>The hero has hit.</summary>
    [EventArguments("how many hits came in a row before")] OnComboRefresh = 63,
    /// <summary>Its plain shield is used up.</summary>
    [EventArguments] OnShieldEmpty = 64,
    /// <summary>Its hit was avoided.</summary>
    [EventArguments("target", "skill", "skill hash")] OnLuaHitAvoid = 65,
    /// <summary>It has turned to the other side.</summary>
    [EventArguments] AfterChangeDirection = 66,
    /// <summary>Somebody has stepped into a halo that it bears.</summary>
    [EventArguments("who", "buff")] OnLuaUnitEnterHalo = 67,
    /// <summary>Somebody has left a halo that it bears.</summary>
    [EventArguments("who", "buff")] OnLuaUnitExitHalo = 68,
    /// <summary>Its HP counts as locked, or no longer.</summary>
    [EventArguments("true or false")] OnUnitLockHpToggle = 69,
    /// <summary>It lies down to play dead, or gets up from it.</summary>
    [EventArguments("true or false")] OnUnitFakeDeadStatus = 70,
    /// <summary>It is to play dead, or no longer.</summary>
    [EventArguments("true or false")] OnUnitFakeDeadStatusToggle = 71,
    /// <summary>A buff begins to work on it.</summary>
    [EventArguments("buff", nameof(BUFF_TYPE), "caster", "skill")] OnBuffEnable = 72,
    /// <summary>A buff no longer works on it.</summary>
    [EventArguments("buff", nameof(BUFF_TYPE), "caster", "skill")] OnBuffDisable = 73,
    /// <summary>A buff begins to work on somebody who has one from a halo that it bears.</summary>
    [EventArguments("who", "buff")] OnHaloTargetBuffEnable = 74,
    /// <summary>A buff no longer works on somebody who has one from a halo that it bears.</summary>
    [EventArguments("who", "buff")] OnHaloTargetBuffDisable = 75,
    /// <summary>A buff from a halo that it bears begins to work.</summary>
    [EventArguments("on whom", "buff")] BuffEnableInformHalo = 76,
    /// <summary>A buff from a halo that it bears no longer works.</summary>
    [EventArguments("on whom", "buff")] BuffDisableInformHalo = 77,
    /// <summary>It has moved over the ground.</summary>
    [EventArguments("x", "y", "z")] OnLuaUnitPosChange = 78,
    /// <summary>A box of its skill has hit nobody.</summary>
    [EventArguments] AttackBoxHitEmpty = 79,
    /// <summary>It begins to sing a skill.</summary>
    [EventArguments("skill", "skill hash")] OnLuaSkillSingStart = 80,
    /// <summary>It no longer sings a skill, whatever the reason.</summary>
    [EventArguments("skill", "skill hash")] OnLuaSkillSingEnd = 81,
    /// <summary>It has sung a skill to its end.</summary>
    [EventArguments("skill", "skill hash")] OnLuaSkillSingFinish = 82,
    /// <summary>The skill of its last stand is over.</summary>
    [EventArguments("caster", "skill hash", "skill")] OnGuiXiSkillFreeFinish = 83,
    /// <summary>Its last stand begins.</summary>
    [EventArguments("the unit itself")] EnterGuiXiState = 84,
    /// <summary>Its last stand ends with the skill that it casts.</summary>
    [EventArguments("the unit itself")] ExitGuiXiState = 85,
    /// <summary>A shield is gone.</summary>
    [EventArguments("hash", "ShieldCreatorSourceType", "scriptId that a script gave")] OnLuaShieldRemove = 86,
    /// <summary>A script was opened on it whose row says isOpenBroadcast.</summary>
    [EventArguments("row of BattlePandorasConfig", "row of BattlePandoraScriptsConfig")] OnLuaPandoraOpen = 87,
    /// <summary>An actor has joined the battle.</summary>
    [EventArguments("who")] OnSceneUnitEndCreate = 88,
    /// <summary>A unit has died.</summary>
    [EventArguments("who")] OnSceneUnitDead = 89,
    /// <summary>It has spent a soft cancel.</summary>
    [EventArguments] OnSoftSkillCost = 90,
    /// <summary>It has got a shield.</summary>
    [EventArguments("hash", "ShieldCreatorSourceType", "scriptId that a script gave")] OnLuaShieldCreate = 91,
    /// <summary>Somebody's cast is over. Only after AddLogicEvent.</summary>
    [EventArguments("caster", "skill hash", "cast", "skill")] OnFinishFreeSkill = 92,
    /// <summary>The monster stands ready.</summary>
    [EventArguments] OnBirthFinish = 93,
    /// <summary>It was grabbed.</summary>
    [EventArguments("cast")] OnBeGrabSendToPandora = 94,
    /// <summary>Somebody begins a cast. Only after AddLogicEvent.</summary>
    [EventArguments("caster", "initial id", "initial id of what it is cast as", "skill", "skill hash", "cast")] OnUnitStartFreeSkill = 95,
    /// <summary>Somebody else has got a buff. Only after AddLogicEvent.</summary>
    [EventArguments("who", "buff")] OnUnitAddBuff = 96,
    /// <summary>Somebody else has lost a buff. Only after AddLogicEvent.</summary>
    [EventArguments("who", "buff")] OnUnitRemoveBuff = 97,
    /// <summary>A hit is about to meet it. Who takes the ability BeHit from it now lets the hit pass.</summary>
    [EventArguments("attacker", "skill", "skill as it is cast", "cast")] OnSelectedToHit = 98,
    /// <summary>It has stepped into a halo.</summary>
    [EventArguments("who bears it", "buff", "buff hash")] OnLuaEnterHalo = 99,
    /// <summary>It has left a halo.</summary>
    [EventArguments("who bears it", "buff", "buff hash")] OnLuaExitHalo = 100,
    /// <summary>Whether its hit meets a target is settled.</summary>
    [EventArguments("target", "skill", "skill as it is cast", "cast")] OnLuaFinishSelectToHit = 101,
    /// <summary>A hero has died. Only after AddLogicEvent.</summary>
    [EventArguments("who")] OnSceneHeroDeadFinish = 102,
    /// <summary>Somebody else is about to take HP from it.</summary>
    [EventArguments("who", "how much as stored", nameof(DAMAGE_TYPE))] OnLuaStartDamageChangeHp = 103,
    /// <summary>It hits with what does no damage, such as a healing.</summary>
    [EventArguments("target", "skill", "initial id")] OnLuaNotDamageAttackHit = 104,
    /// <summary>A script calls TriggerPandoraEvent.</summary>
    [EventArguments("its number")] OnTriggerPandoraEvent = 105,
    /// <summary>The time of an AddUnitDelayAction has come.</summary>
    [EventArguments("its text")] OnTriggerPandoraAction = 106,
    /// <summary>The hero's player has clicked in the game of this name.</summary>
    [EventArguments] OnLuaClickRemoveBear = 107,
    /// <summary>What its equipment adds by chance is in force.</summary>
    [EventArguments] OnRandEffectsApplyFinish = 108,
    /// <summary>Its plain shield has changed.</summary>
    [EventArguments("what is left in stored HP")] OnLuaBaseShieldChange = 109,
    /// <summary>A skill has cost the hero items.</summary>
    [EventArguments("item", "number")] OnLuaSkillCostItems = 110,
    CounterSuccessEvent = 111,
    /// <summary>The HP of a monster that serves it has changed.</summary>
    [EventArguments("who did it", "by how much as stored")] OnLuaHpChangeToMaster = 112,
    ShowCounterSkillEvent = 113,
    /// <summary>Somebody has stepped into a halo that a servant of its own bears.</summary>
    [EventArguments("caster of the halo", "who", "buff", "servant")] OnLuaUnitEnterHaloToMaster = 114,
    /// <summary>Somebody has left a halo that a servant of its own bears.</summary>
    [EventArguments("caster of the halo", "who", "buff", "servant")] OnLuaUnitExitHaloToMaster = 115,
    /// <summary>Raised on all monsters by a message of the server.</summary>
    [EventArguments("its text")] OnLuaTb80BreakTower = 116,
    /// <summary>The cast of a unit that serves it is over.</summary>
    [EventArguments("caster", "skill hash", "skill", "initial id", "cast")] OnLuaFinishFreeSkillToMaster = 117,
    /// <summary>The hero's rage begins.</summary>
    [EventArguments] OnLuaStartAngrying = 118,
    /// <summary>The hero's rage ends.</summary>
    [EventArguments] OnLuaEndAngrying = 119,
    /// <summary>A dialogue has ended while the room waits for one.</summary>
    [EventArguments("the dialogue that it waits for")] OnLuaDialogFinish = 120,
    /// <summary>From here on come the numbers that a Halo element of a timeline can raise on who enters or leaves it.</summary>
    [EventArguments("parameter of the element", "whether it enters", "who")] SkillHaloEventStart = 10000,
    /// <summary>The last of those numbers.</summary>
    [EventArguments("parameter of the element", "whether it enters", "who")] SkillHaloEventEnd = 20000,
}
