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
    [Tells("hit")] OnHurted = 1,
    /// <summary>In the air it stops rising.</summary>
    [Tells] OnMoveTop = 2,
    /// <summary>It comes down from the air.</summary>
    [Tells] OnHitGround = 3,
    /// <summary>Its hit is about to damage a target.</summary>
    [Tells("target", "skill", "skill hash")] OnHitLua = 4,
    /// <summary>Its projectile has come to the end of its way. The side is 1 along +x, else 0; of one that circles 90 or 270.</summary>
    [Tells("x", "y", "z", "skill", "battle effect", "side", "projectile")] OnLuaMoveEnd = 5,
    /// <summary>It casts the skill of the attack button.</summary>
    [Tells("skill")] OnLuaNormalAttack = 6,
    /// <summary>It hits with a skill of the attack button.</summary>
    [Tells("target", "skill")] OnLuaNormalAttackToTarget = 7,
    /// <summary>It kills with a skill of the attack button.</summary>
    [Tells("target", "skill")] OnLuaNormalAttackKill = 8,
    /// <summary>Its hit has damaged a target.</summary>
    [Tells("target", "skill", "skill hash", "the unit itself", "battle effect", nameof(DAMAGE_TYPE), nameof(DAMAGE_ELEMENT_TYPE), "damage in shown HP as a 64-bit value",
        "2 for a normal or 3 for a critical hit")]
    OnLuaHurtTarget = 9,
    /// <summary>The hero has been made. It comes once: each room tells <see cref="OnEnterScene"/>.</summary>
    [Tells] OnLuaHeroInited = 10,
    OnLuaShapeShiftIn = 11,
    OnLuaShapeShiftOut = 12,
    /// <summary>A new life puts on a piece of equipment. Its own scripts begin later: only those of others hear it.</summary>
    [Tells("id", "whether that is a weapon")] OnLuaPutOnEquip = 13,
    OnLuaPutOffEquip = 14,
    /// <summary>A cast is over or was broken off. Of a chain only the last one tells it, and those that were over before the next began.</summary>
    [Tells("caster", "skill hash", "skill", "initial id", "cast")] OnLuaSkillFreeFinish = 15,
    /// <summary>A cast was broken off.</summary>
    [Tells("skill", "initial id", "cast", "skill hash")] OnLuaSkillBreak = 16,
    /// <summary>A cast was broken off.</summary>
    [Tells("skill hash", "caster")] OnSkillBreakHash = 17,
    /// <summary>Its projectile meets a unit.</summary>
    [Tells("target", "skill hash", "heading in degrees", "skill", "battle effect", "projectile")] OnTrajectoryHit = 18,
    /// <summary>Its hit has taken a target's last HP. One death can raise it twice.</summary>
    [Tells("target")] OnTargetUnitDeath = 19,
    /// <summary>The party steps through a portal.</summary>
    [Tells] BattlePortalTransfer = 20,
    BattlePortalOver = 21,
    EnterIdleState = 22,
    /// <summary>It fires a projectile.</summary>
    [Tells("skill hash", "skill", "projectile")] OnTrajectoryStart = 23,
    /// <summary>Raised on a region.</summary>
    [Tells("who has stepped in")] OnEnterBattleRegion = 24,
    /// <summary>Raised on a region.</summary>
    [Tells("who has left")] OnExitBattleRegion = 25,
    /// <summary>A hit has damaged it. Other losses of HP, as by a bleeding, do not tell this.</summary>
    [Tells("attacker", "skill", nameof(DAMAGE_TYPE), "damage in shown HP as a 64-bit value")] OnLuaHurted = 26,
    /// <summary>A hit is about to damage it.</summary>
    [Tells("attacker", "skill", "cast", "skill hash")] OnLuaPreHurted = 27,
    /// <summary>A hit has missed it or was avoided.</summary>
    [Tells("attacker", "skill", "cast", "skill hash")] OnLuaFinishPreHurted = 28,
    /// <summary>Its hit has missed.</summary>
    [Tells("target", "skill", "skill hash")] OnLuaHitMiss = 29,
    /// <summary>It begins to do something else.</summary>
    [Tells("ACTION_STATE")] OnLuaEnterActionState = 30,
    /// <summary>It ends what it was doing.</summary>
    [Tells("ACTION_STATE")] OnLuaExitActionState = 31,
    /// <summary>A grab has carried it to where it wanted it.</summary>
    [Tells("who holds it")] OnLuaBeGrabShake = 32,
    /// <summary>A grab throws it.</summary>
    [Tells] OnLuaBeGrabEnd = 33,
    OnLuaBeGrabBreak = 34,
    /// <summary>It begins a cast.</summary>
    [Tells("skill", "skill hash", "script type of the skill", "cast", "initial id")] OnLuaFreeSkill = 35,
    /// <summary>The player or the AI asks whether a follow-up can be cast that is not enabled, also without a press. Who enables it now allows the cast.</summary>
    [Tells("skill")] OnLuaQteCheck = 36,
    /// <summary>Lying, it gets on its knees.</summary>
    [Tells] OnEnterLyingCrouch = 37,
    /// <summary>It no longer kneels.</summary>
    [Tells] OnExitLyingCrouch = 38,
    /// <summary>It has lost a buff.</summary>
    [Tells("buff", nameof(BUFF_TYPE), "caster")] OnBuffRemoved = 39,
    /// <summary>It dies.</summary>
    [Tells] OnSelfWillDead = 40,
    /// <summary>A monster has died that tells it so by BroadcastDeadMsgToUnit.</summary>
    [Tells("kind", "monster", "its x", "0", "its z")] OnOtherDead = 41,
    /// <summary>It has survived damage, and all that the hit does is done.</summary>
    [Tells("attacker", "skill")] OnLuaFinishHurt = 42,
    /// <summary>A cast is over, and what waited for that has been told.</summary>
    [Tells] OnSkillControlFinish = 43,
    /// <summary>The hero enters a room.</summary>
    [Tells("type of the room")] OnEnterScene = 44,
    /// <summary>The black screen before the fight is gone.</summary>
    [Tells] BattleFinishBlackScreen = 45,
    /// <summary>The hero lives again, without what scripts had changed of its attributes and skills. They can change them anew now.</summary>
    [Tells("type of the room")] OnRebirthFinish = 46,
    /// <summary>It has called a job summon into the room. Both skills are 0 when a script has called it.</summary>
    [Tells("monster", "initial id of the skill", "kind", "skill")] OnSummonMonster = 47,
    /// <summary>One of its skills has changed its level or what it is cast as.</summary>
    [Tells("initial id")] OnSkillIdChange = 48,
    /// <summary>Raised on a job summon of a skill: it is ready and has its master.</summary>
    [Tells] OnMasterSet = 49,
    /// <summary>A cooldown is over.</summary>
    [Tells("initial id of the skill", "its level")] OnSkillCDEnd = 50,
    /// <summary>It is ready to take part.</summary>
    [Tells] OnCreateFinish = 51,
    /// <summary>Its hit breaks off what the target is casting.</summary>
    [Tells("target", "skill", "skill hash")] OnBreakSkillHurt = 52,
    /// <summary>It, or a job summon of its own, has killed with a skill.</summary>
    [Tells("target", "skill")] OnLuaSkillKill = 53,
    /// <summary>It begins to charge a skill.</summary>
    [Tells("skill")] OnLuaStartSkillCharge = 54,
    /// <summary>It no longer charges a skill.</summary>
    [Tells("skill", "initial id")] OnLuaEndSkillCharge = 55,
    /// <summary>Its HP has changed. What a protection or a rebirth gives it is not counted.</summary>
    [Tells("by how much as stored")] OnLuaHpChange = 56,
    /// <summary>A job summon that a skill has called is gone.</summary>
    [Tells("skill")] OnSummonMonsterDead = 57,
    /// <summary>A protection has saved it from death.</summary>
    [Tells("uid of the script that gave it")] OnLuaActiveDeathProtection = 58,
    /// <summary>It has got a buff.</summary>
    [Tells("buff", nameof(BUFF_TYPE), "caster", "skill", "duration in ms")] OnBuffAdd = 59,
    /// <summary>Its skill has hit and not killed.</summary>
    [Tells("target", "skill")] OnLuaSkillNotKill = 60,
    /// <summary>Its skill is about to change a target's HP.</summary>
    [Tells("target", "skill")] OnLuaSkillStartChangeHp = 61,
    /// <summary>Its projectile is gone.</summary>
    [Tells("skill hash", "skill", "projectile")] OnTrajectoryDispose = 62,
    /// <summary>The hero has hit.</summary>
    [Tells("how many hits came in a row before")] OnComboRefresh = 63,
    /// <summary>Its plain shield is used up.</summary>
    [Tells] OnShieldEmpty = 64,
    /// <summary>Its hit was avoided.</summary>
    [Tells("target", "skill", "skill hash")] OnLuaHitAvoid = 65,
    /// <summary>It has turned to the other side.</summary>
    [Tells] AfterChangeDirection = 66,
    /// <summary>Somebody has stepped into a halo that it bears.</summary>
    [Tells("who", "buff")] OnLuaUnitEnterHalo = 67,
    /// <summary>Somebody has left a halo that it bears.</summary>
    [Tells("who", "buff")] OnLuaUnitExitHalo = 68,
    /// <summary>Its HP counts as locked, or no longer.</summary>
    [Tells("true or false")] OnUnitLockHpToggle = 69,
    /// <summary>It lies down to play dead, or gets up from it.</summary>
    [Tells("true or false")] OnUnitFakeDeadStatus = 70,
    /// <summary>It is to play dead, or no longer.</summary>
    [Tells("true or false")] OnUnitFakeDeadStatusToggle = 71,
    /// <summary>A buff begins to work on it.</summary>
    [Tells("buff", nameof(BUFF_TYPE), "caster", "skill")] OnBuffEnable = 72,
    /// <summary>A buff no longer works on it.</summary>
    [Tells("buff", nameof(BUFF_TYPE), "caster", "skill")] OnBuffDisable = 73,
    /// <summary>A buff begins to work on somebody who has one from a halo that it bears.</summary>
    [Tells("who", "buff")] OnHaloTargetBuffEnable = 74,
    /// <summary>A buff no longer works on somebody who has one from a halo that it bears.</summary>
    [Tells("who", "buff")] OnHaloTargetBuffDisable = 75,
    /// <summary>A buff from a halo that it bears begins to work.</summary>
    [Tells("on whom", "buff")] BuffEnableInformHalo = 76,
    /// <summary>A buff from a halo that it bears no longer works.</summary>
    [Tells("on whom", "buff")] BuffDisableInformHalo = 77,
    /// <summary>It has moved over the ground.</summary>
    [Tells("x", "y", "z")] OnLuaUnitPosChange = 78,
    /// <summary>A box of its skill has hit nobody.</summary>
    [Tells] AttackBoxHitEmpty = 79,
    /// <summary>It begins to sing a skill.</summary>
    [Tells("skill", "skill hash")] OnLuaSkillSingStart = 80,
    /// <summary>It no longer sings a skill, whatever the reason.</summary>
    [Tells("skill", "skill hash")] OnLuaSkillSingEnd = 81,
    /// <summary>It has sung a skill to its end.</summary>
    [Tells("skill", "skill hash")] OnLuaSkillSingFinish = 82,
    /// <summary>The skill of its last stand is over.</summary>
    [Tells("caster", "skill hash", "skill")] OnGuiXiSkillFreeFinish = 83,
    /// <summary>Its last stand begins.</summary>
    [Tells("the unit itself")] EnterGuiXiState = 84,
    /// <summary>Its last stand ends with the skill that it casts.</summary>
    [Tells("the unit itself")] ExitGuiXiState = 85,
    /// <summary>A shield is gone.</summary>
    [Tells("hash", "ShieldCreatorSourceType", "scriptId that a script gave")] OnLuaShieldRemove = 86,
    /// <summary>A script was opened on it whose row says isOpenBroadcast.</summary>
    [Tells("row of BattlePandorasConfig", "row of BattlePandoraScriptsConfig")] OnLuaPandoraOpen = 87,
    /// <summary>An actor has joined the battle.</summary>
    [Tells("who")] OnSceneUnitEndCreate = 88,
    /// <summary>A unit has died.</summary>
    [Tells("who")] OnSceneUnitDead = 89,
    /// <summary>It has spent a soft cancel.</summary>
    [Tells] OnSoftSkillCost = 90,
    /// <summary>It has got a shield.</summary>
    [Tells("hash", "ShieldCreatorSourceType", "scriptId that a script gave")] OnLuaShieldCreate = 91,
    /// <summary>Somebody's cast is over. Only after AddLogicEvent.</summary>
    [Tells("caster", "skill hash", "cast", "skill")] OnFinishFreeSkill = 92,
    /// <summary>The monster stands ready.</summary>
    [Tells] OnBirthFinish = 93,
    /// <summary>It was grabbed.</summary>
    [Tells("cast")] OnBeGrabSendToPandora = 94,
    /// <summary>Somebody begins a cast. Only after AddLogicEvent.</summary>
    [Tells("caster", "initial id", "initial id of what it is cast as", "skill", "skill hash", "cast")] OnUnitStartFreeSkill = 95,
    /// <summary>Somebody else has got a buff. Only after AddLogicEvent.</summary>
    [Tells("who", "buff")] OnUnitAddBuff = 96,
    /// <summary>Somebody else has lost a buff. Only after AddLogicEvent.</summary>
    [Tells("who", "buff")] OnUnitRemoveBuff = 97,
    /// <summary>A hit is about to meet it. Who takes the ability BeHit from it now lets the hit pass.</summary>
    [Tells("attacker", "skill", "skill as it is cast", "cast")] OnSelectedToHit = 98,
    /// <summary>It has stepped into a halo.</summary>
    [Tells("who bears it", "buff", "buff hash")] OnLuaEnterHalo = 99,
    /// <summary>It has left a halo.</summary>
    [Tells("who bears it", "buff", "buff hash")] OnLuaExitHalo = 100,
    /// <summary>Whether its hit meets a target is settled.</summary>
    [Tells("target", "skill", "skill as it is cast", "cast")] OnLuaFinishSelectToHit = 101,
    /// <summary>A hero has died. Only after AddLogicEvent.</summary>
    [Tells("who")] OnSceneHeroDeadFinish = 102,
    /// <summary>Somebody else is about to take HP from it.</summary>
    [Tells("who", "how much as stored", nameof(DAMAGE_TYPE))] OnLuaStartDamageChangeHp = 103,
    /// <summary>It hits with what does no damage, such as a healing.</summary>
    [Tells("target", "skill", "initial id")] OnLuaNotDamageAttackHit = 104,
    /// <summary>A script calls TriggerPandoraEvent.</summary>
    [Tells("its number")] OnTriggerPandoraEvent = 105,
    /// <summary>The time of an AddUnitDelayAction has come.</summary>
    [Tells("its text")] OnTriggerPandoraAction = 106,
    /// <summary>The hero's player has clicked in the game of this name.</summary>
    [Tells] OnLuaClickRemoveBear = 107,
    /// <summary>What its equipment adds by chance is in force.</summary>
    [Tells] OnRandEffectsApplyFinish = 108,
    /// <summary>Its plain shield has changed.</summary>
    [Tells("what is left in stored HP")] OnLuaBaseShieldChange = 109,
    /// <summary>A skill has cost the hero items.</summary>
    [Tells("item", "number")] OnLuaSkillCostItems = 110,
    CounterSuccessEvent = 111,
    /// <summary>The HP of a monster that serves it has changed.</summary>
    [Tells("who did it", "by how much as stored")] OnLuaHpChangeToMaster = 112,
    ShowCounterSkillEvent = 113,
    /// <summary>Somebody has stepped into a halo that a servant of its own bears.</summary>
    [Tells("caster of the halo", "who", "buff", "servant")] OnLuaUnitEnterHaloToMaster = 114,
    /// <summary>Somebody has left a halo that a servant of its own bears.</summary>
    [Tells("caster of the halo", "who", "buff", "servant")] OnLuaUnitExitHaloToMaster = 115,
    /// <summary>Raised on all monsters by a message of the server.</summary>
    [Tells("its text")] OnLuaTb80BreakTower = 116,
    /// <summary>The cast of a unit that serves it is over.</summary>
    [Tells("caster", "skill hash", "skill", "initial id", "cast")] OnLuaFinishFreeSkillToMaster = 117,
    /// <summary>The hero's rage begins.</summary>
    [Tells] OnLuaStartAngrying = 118,
    /// <summary>The hero's rage ends.</summary>
    [Tells] OnLuaEndAngrying = 119,
    /// <summary>A dialogue has ended while the room waits for one.</summary>
    [Tells("the dialogue that it waits for")] OnLuaDialogFinish = 120,
    /// <summary>From here on come the numbers that a Halo element of a timeline can raise on who enters or leaves it.</summary>
    [Tells("parameter of the element", "whether it enters", "who")] SkillHaloEventStart = 10000,
    /// <summary>The last of those numbers.</summary>
    [Tells("parameter of the element", "whether it enters", "who")] SkillHaloEventEnd = 20000,
}
