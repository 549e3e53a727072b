using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Config.Kinds;

/// <summary>What happens to a unit, as its own listeners hear it. Each comment names the arguments after the colon, in their order.</summary>
/// <remarks>
/// Units, projectiles among them, come as entity ids. A skill comes as its id at the level at which it is cast, and an initial id stands for all of
/// its levels. A skill hash names the unit's skill, a cast the one time that it was cast.
/// </remarks>
public enum BATTLE_UNIT_EVENT
{
    /// <summary>Nothing.</summary>
    None = 0,
    /// <summary>It was hurt: the hit, which shows scripts nothing. Theirs is <see cref="OnLuaHurted"/>.</summary>
    OnHurted = 1,
    /// <summary>In the air it stops rising. No arguments.</summary>
    OnMoveTop = 2,
    /// <summary>It comes down from the air. No arguments.</summary>
    OnHitGround = 3,
    /// <summary>Its hit is about to damage a target: target, skill, skill hash.</summary>
    OnHitLua = 4,
    /// <summary>
    /// Its projectile has come to the end of its way: x, y and z in position units, skill, battle effect, side, projectile. The side is 1 along +x, else
    /// 0; of one that circles 90 or 270.
    /// </summary>
    OnLuaMoveEnd = 5,
    /// <summary>It casts the skill of the attack button: skill.</summary>
    OnLuaNormalAttack = 6,
    /// <summary>It hits with a skill of the attack button: target, skill.</summary>
    OnLuaNormalAttackToTarget = 7,
    /// <summary>It kills with a skill of the attack button: target, skill.</summary>
    OnLuaNormalAttackKill = 8,
    /// <summary>
    /// It has damaged a target: target, skill, skill hash, the unit itself, battle effect, <see cref="DAMAGE_TYPE"/>, <see cref="DAMAGE_ELEMENT_TYPE"/>,
    /// damage in shown HP, and 2 for a normal or 3 for a critical hit.
    /// </summary>
    OnLuaHurtTarget = 9,
    /// <summary>The hero has come into the room. No arguments.</summary>
    OnLuaHeroInited = 10,
    /// <summary>It has taken the shape of a monster: kind.</summary>
    OnLuaShapeShiftIn = 11,
    /// <summary>It has its own shape again: kind of the monster.</summary>
    OnLuaShapeShiftOut = 12,
    /// <summary>It puts on equipment: id, whether that is a weapon.</summary>
    OnLuaPutOnEquip = 13,
    /// <summary>It takes off equipment: id, whether that is a weapon.</summary>
    OnLuaPutOffEquip = 14,
    /// <summary>A cast is over or was broken off: caster, skill hash, skill, initial id, cast.</summary>
    OnLuaSkillFreeFinish = 15,
    /// <summary>A cast was broken off: skill, initial id, cast, skill hash.</summary>
    OnLuaSkillBreak = 16,
    /// <summary>A cast was broken off: skill hash, caster.</summary>
    OnSkillBreakHash = 17,
    /// <summary>Its projectile meets a unit: target, skill hash, heading in degrees, skill, battle effect, projectile.</summary>
    OnTrajectoryHit = 18,
    /// <summary>Its hit has taken a target's last HP: target. One death can raise it twice.</summary>
    OnTargetUnitDeath = 19,
    /// <summary>The party steps through a portal. No arguments.</summary>
    BattlePortalTransfer = 20,
    /// <summary>Is never raised.</summary>
    BattlePortalOver = 21,
    /// <summary>Is never raised.</summary>
    EnterIdleState = 22,
    /// <summary>It fires a projectile: skill hash, skill, projectile.</summary>
    OnTrajectoryStart = 23,
    /// <summary>Raised on a region: who has stepped in.</summary>
    OnEnterBattleRegion = 24,
    /// <summary>Raised on a region: who has left.</summary>
    OnExitBattleRegion = 25,
    /// <summary>It was damaged: attacker, skill, <see cref="DAMAGE_TYPE"/>, damage in shown HP.</summary>
    OnLuaHurted = 26,
    /// <summary>A hit is about to damage it: attacker, skill, cast, skill hash.</summary>
    OnLuaPreHurted = 27,
    /// <summary>A hit has missed it or was avoided: attacker, skill, cast, skill hash.</summary>
    OnLuaFinishPreHurted = 28,
    /// <summary>Its hit has missed: target, skill, skill hash.</summary>
    OnLuaHitMiss = 29,
    /// <summary>It begins to do something else: <c>ACTION_STATE</c>.</summary>
    OnLuaEnterActionState = 30,
    /// <summary>It ends what it was doing: <c>ACTION_STATE</c>.</summary>
    OnLuaExitActionState = 31,
    /// <summary>A grab has carried it to where it wanted it: who holds it.</summary>
    OnLuaBeGrabShake = 32,
    /// <summary>A grab throws it. No arguments.</summary>
    OnLuaBeGrabEnd = 33,
    /// <summary>Is never raised.</summary>
    OnLuaBeGrabBreak = 34,
    /// <summary>It begins a cast: skill, skill hash, script type of the skill, cast, initial id.</summary>
    OnLuaFreeSkill = 35,
    /// <summary>The player asks for a follow-up that is not enabled: skill. Who enables it now lets it be cast.</summary>
    OnLuaQteCheck = 36,
    /// <summary>Lying, it gets on its knees. No arguments.</summary>
    OnEnterLyingCrouch = 37,
    /// <summary>It no longer kneels. No arguments.</summary>
    OnExitLyingCrouch = 38,
    /// <summary>It has lost a buff: buff, <see cref="BUFF_TYPE"/>, caster.</summary>
    OnBuffRemoved = 39,
    /// <summary>It dies. No arguments.</summary>
    OnSelfWillDead = 40,
    /// <summary>A monster has died that tells it so by BroadcastDeadMsgToUnit: kind, monster, its x in position units, 0, its z.</summary>
    OnOtherDead = 41,
    /// <summary>It has survived damage, and all that the hit does is done: attacker, skill.</summary>
    OnLuaFinishHurt = 42,
    /// <summary>A cast is over, and what waited for that has been told. No arguments.</summary>
    OnSkillControlFinish = 43,
    /// <summary>The hero enters a room: type of the room.</summary>
    OnEnterScene = 44,
    /// <summary>The black screen before the fight is gone. No arguments.</summary>
    BattleFinishBlackScreen = 45,
    /// <summary>The hero lives again: type of the room.</summary>
    OnRebirthFinish = 46,
    /// <summary>It has called a monster into the room: monster, initial id of the skill, kind, skill. Both skills are 0 when a script has called it.</summary>
    OnSummonMonster = 47,
    /// <summary>One of its skills has changed its level or what it is cast as: initial id.</summary>
    OnSkillIdChange = 48,
    /// <summary>Raised on a job summon of a skill: it is ready and has its master. No arguments.</summary>
    OnMasterSet = 49,
    /// <summary>A cooldown is over: initial id of the skill, its level.</summary>
    OnSkillCDEnd = 50,
    /// <summary>It is ready to take part. No arguments.</summary>
    OnCreateFinish = 51,
    /// <summary>Its hit breaks off what the target is casting: target, skill, skill hash.</summary>
    OnBreakSkillHurt = 52,
    /// <summary>It, or a job summon of its own, has killed with a skill: target, skill.</summary>
    OnLuaSkillKill = 53,
    /// <summary>It begins to charge a skill: skill.</summary>
    OnLuaStartSkillCharge = 54,
    /// <summary>It no longer charges a skill: skill, initial id.</summary>
    OnLuaEndSkillCharge = 55,
    /// <summary>Its HP has changed: by how much, as stored.</summary>
    OnLuaHpChange = 56,
    /// <summary>A job summon that a skill has called is gone: skill.</summary>
    OnSummonMonsterDead = 57,
    /// <summary>A protection has saved it from death: uid of the script that gave it.</summary>
    OnLuaActiveDeathProtection = 58,
    /// <summary>It has got a buff: buff, <see cref="BUFF_TYPE"/>, caster, skill, duration in ms.</summary>
    OnBuffAdd = 59,
    /// <summary>Its skill has hit and not killed: target, skill.</summary>
    OnLuaSkillNotKill = 60,
    /// <summary>Its skill is about to change a target's HP: target, skill.</summary>
    OnLuaSkillStartChangeHp = 61,
    /// <summary>Its projectile is gone: skill hash, skill, projectile.</summary>
    OnTrajectoryDispose = 62,
    /// <summary>The hero has hit: how many hits came in a row before.</summary>
    OnComboRefresh = 63,
    /// <summary>Its plain shield is used up. No arguments.</summary>
    OnShieldEmpty = 64,
    /// <summary>Its hit was avoided: target, skill, skill hash.</summary>
    OnLuaHitAvoid = 65,
    /// <summary>It has turned to the other side. No arguments.</summary>
    AfterChangeDirection = 66,
    /// <summary>Somebody has stepped into a halo that it bears: who, buff.</summary>
    OnLuaUnitEnterHalo = 67,
    /// <summary>Somebody has left a halo that it bears: who, buff.</summary>
    OnLuaUnitExitHalo = 68,
    /// <summary>Its HP counts as locked, or no longer: true or false.</summary>
    OnUnitLockHpToggle = 69,
    /// <summary>It lies down to play dead, or gets up from it: true or false.</summary>
    OnUnitFakeDeadStatus = 70,
    /// <summary>It is to play dead, or no longer: true or false.</summary>
    OnUnitFakeDeadStatusToggle = 71,
    /// <summary>A buff begins to work on it: buff, <see cref="BUFF_TYPE"/>, caster, skill.</summary>
    OnBuffEnable = 72,
    /// <summary>A buff no longer works on it: buff, <see cref="BUFF_TYPE"/>, caster, skill.</summary>
    OnBuffDisable = 73,
    /// <summary>A buff begins to work on somebody who has one from a halo that it bears: who, buff.</summary>
    OnHaloTargetBuffEnable = 74,
    /// <summary>A buff no longer works on somebody who has one from a halo that it bears: who, buff.</summary>
    OnHaloTargetBuffDisable = 75,
    /// <summary>A buff from a halo that it bears begins to work: on whom, buff.</summary>
    BuffEnableInformHalo = 76,
    /// <summary>A buff from a halo that it bears no longer works: on whom, buff.</summary>
    BuffDisableInformHalo = 77,
    /// <summary>It has moved over the ground: x, y and z in position units.</summary>
    OnLuaUnitPosChange = 78,
    /// <summary>A box of its skill has hit nobody. No arguments.</summary>
    AttackBoxHitEmpty = 79,
    /// <summary>It begins to sing a skill: skill, skill hash.</summary>
    OnLuaSkillSingStart = 80,
    /// <summary>It no longer sings a skill, whatever the reason: skill, skill hash.</summary>
    OnLuaSkillSingEnd = 81,
    /// <summary>It has sung a skill to its end: skill, skill hash.</summary>
    OnLuaSkillSingFinish = 82,
    /// <summary>The skill of its last stand is over: caster, skill hash, skill.</summary>
    OnGuiXiSkillFreeFinish = 83,
    /// <summary>Its last stand begins: the unit itself.</summary>
    EnterGuiXiState = 84,
    /// <summary>Its last stand ends with the skill that it casts: the unit itself.</summary>
    ExitGuiXiState = 85,
    /// <summary>A shield is gone: hash, <c>ShieldCreatorSourceType</c>, and for a script's the scriptId that it gave.</summary>
    OnLuaShieldRemove = 86,
    /// <summary>A script was opened on it whose row says isOpenBroadcast: row of BattlePandorasConfig, row of BattlePandoraScriptsConfig.</summary>
    OnLuaPandoraOpen = 87,
    /// <summary>An actor has joined the battle: who.</summary>
    OnSceneUnitEndCreate = 88,
    /// <summary>A unit has died: who.</summary>
    OnSceneUnitDead = 89,
    /// <summary>It has spent a soft cancel. No arguments.</summary>
    OnSoftSkillCost = 90,
    /// <summary>It has got a shield: hash, <c>ShieldCreatorSourceType</c>, and for a script's the scriptId that it gave.</summary>
    OnLuaShieldCreate = 91,
    /// <summary>Somebody's cast is over: caster, skill hash, cast, skill. Only after AddLogicEvent.</summary>
    OnFinishFreeSkill = 92,
    /// <summary>The monster stands ready. No arguments.</summary>
    OnBirthFinish = 93,
    /// <summary>It was grabbed: cast.</summary>
    OnBeGrabSendToPandora = 94,
    /// <summary>Somebody begins a cast: caster, initial id, initial id of what it is cast as, skill, skill hash, cast. Only after AddLogicEvent.</summary>
    OnUnitStartFreeSkill = 95,
    /// <summary>Somebody else has got a buff: who, buff. Only after AddLogicEvent.</summary>
    OnUnitAddBuff = 96,
    /// <summary>Somebody else has lost a buff: who, buff. Only after AddLogicEvent.</summary>
    OnUnitRemoveBuff = 97,
    /// <summary>A hit is about to meet it: attacker, skill, skill as it is cast, cast. Who takes the ability BeHit from it now lets the hit pass.</summary>
    OnSelectedToHit = 98,
    /// <summary>It has stepped into a halo: who bears it, buff, buff hash.</summary>
    OnLuaEnterHalo = 99,
    /// <summary>It has left a halo: who bears it, buff, buff hash.</summary>
    OnLuaExitHalo = 100,
    /// <summary>Whether its hit meets a target is settled: target, skill, skill as it is cast, cast.</summary>
    OnLuaFinishSelectToHit = 101,
    /// <summary>A hero has died: who. Only after AddLogicEvent.</summary>
    OnSceneHeroDeadFinish = 102,
    /// <summary>Somebody is about to take HP from it: who, how much as stored, <see cref="DAMAGE_TYPE"/>.</summary>
    OnLuaStartDamageChangeHp = 103,
    /// <summary>It hits with what does no damage, such as a healing: target, skill, initial id.</summary>
    OnLuaNotDamageAttackHit = 104,
    /// <summary>A script calls TriggerPandoraEvent: its number.</summary>
    OnTriggerPandoraEvent = 105,
    /// <summary>The time of an AddUnitDelayAction has come: its text.</summary>
    OnTriggerPandoraAction = 106,
    /// <summary>The hero's player has clicked in the game of this name. No arguments.</summary>
    OnLuaClickRemoveBear = 107,
    /// <summary>What its equipment adds by chance is in force. No arguments.</summary>
    OnRandEffectsApplyFinish = 108,
    /// <summary>Its plain shield has changed: what is left, in stored HP.</summary>
    OnLuaBaseShieldChange = 109,
    /// <summary>A skill has cost the hero items: item, number.</summary>
    OnLuaSkillCostItems = 110,
    /// <summary>Is never raised.</summary>
    CounterSuccessEvent = 111,
    /// <summary>The HP of a monster that serves it has changed: who did it, by how much as stored.</summary>
    OnLuaHpChangeToMaster = 112,
    /// <summary>Is never raised.</summary>
    ShowCounterSkillEvent = 113,
    /// <summary>Somebody has stepped into a halo that a servant of its own bears: caster of the halo, who, buff, servant.</summary>
    OnLuaUnitEnterHaloToMaster = 114,
    /// <summary>Somebody has left a halo that a servant of its own bears: caster of the halo, who, buff, servant.</summary>
    OnLuaUnitExitHaloToMaster = 115,
    /// <summary>Raised on all monsters by a message of the server: its text.</summary>
    OnLuaTb80BreakTower = 116,
    /// <summary>The cast of a unit that serves it is over: caster, skill hash, skill, initial id, cast.</summary>
    OnLuaFinishFreeSkillToMaster = 117,
    /// <summary>The hero's rage begins. No arguments.</summary>
    OnLuaStartAngrying = 118,
    /// <summary>The hero's rage ends. No arguments.</summary>
    OnLuaEndAngrying = 119,
    /// <summary>A dialogue has ended while the room waits for one: the dialogue that it waits for.</summary>
    OnLuaDialogFinish = 120,
    /// <summary>
    /// From here on come the numbers that a Halo element of a timeline can raise on who enters or leaves it: the element's parameter, whether it enters,
    /// who.
    /// </summary>
    SkillHaloEventStart = 10000,
    /// <summary>The last of those numbers.</summary>
    SkillHaloEventEnd = 20000,
}
