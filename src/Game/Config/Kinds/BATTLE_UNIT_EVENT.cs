using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Config.Kinds;

/// <summary>Events that a unit sends to its listeners.</summary>
/// <remarks>
/// Units and projectiles are passed as entity ids, and positions in position units. A skill is passed as the id of its current level, and an initial id
/// identifies all levels of a skill. A skill hash identifies a skill of a unit, and a cast identifies a single use of it.
/// </remarks>
public enum BATTLE_UNIT_EVENT
{
    None = 0,
    /// <summary>The unit was hurt. Scripts cannot read the hit and should use <see cref="OnLuaHurted"/>.</summary>
    [EventArguments("hit")] OnHurted = 1,
    /// <summary>The unit reached the highest point of its flight and starts to fall.</summary>
    [EventArguments] OnMoveTop = 2,
    /// <summary>The unit landed on the ground.</summary>
    [EventArguments] OnHitGround = 3,
    /// <summary>A hit of the unit is about to damage a target.</summary>
    [EventArguments("target", "skill", "skill hash")] OnHitLua = 4,
    /// <summary>
    /// A projectile of the unit reached the end of its path. The side is 1 if it flew along +x, otherwise 0. For circling projectiles it is 90 or 270.
    /// </summary>
    [EventArguments("x", "y", "z", "skill", "battle effect", "side", "projectile")] OnLuaMoveEnd = 5,
    /// <summary>The unit casts the skill of its attack button.</summary>
    [EventArguments("skill")] OnLuaNormalAttack = 6,
    /// <summary>The unit hits a target with the skill of its attack button.</summary>
    [EventArguments("target", "skill")] OnLuaNormalAttackToTarget = 7,
    /// <summary>The unit kills a target with the skill of its attack button.</summary>
    [EventArguments("target", "skill")] OnLuaNormalAttackKill = 8,
    /// <summary>A hit of the unit damaged a target.</summary>
    [EventArguments("target", "skill", "skill hash", "the unit itself", "battle effect", nameof(DAMAGE_TYPE), nameof(DAMAGE_ELEMENT_TYPE),
        "damage in shown HP as a 64-bit value",
        "2 for a normal or 3 for a critical hit")]
    OnLuaHurtTarget = 9,
    /// <summary>The hero was created. Sent only once in a battle. Use <see cref="OnEnterScene"/> for each room.</summary>
    [EventArguments] OnLuaHeroInited = 10,
    OnLuaShapeShiftIn = 11,
    OnLuaShapeShiftOut = 12,
    /// <summary>A piece of equipment was put on at the start of a life. The scripts of that equipment start later and do not receive the event.</summary>
    [EventArguments("id", "whether that is a weapon")] OnLuaPutOnEquip = 13,
    OnLuaPutOffEquip = 14,
    /// <summary>A cast ended or was interrupted. For chained skills, a cast that was replaced by the next one does not send the event.</summary>
    [EventArguments("caster", "skill hash", "skill", "initial id", "cast")] OnLuaSkillFreeFinish = 15,
    /// <summary>A cast was interrupted.</summary>
    [EventArguments("skill", "initial id", "cast", "skill hash")] OnLuaSkillBreak = 16,
    /// <summary>A cast was interrupted. Same event as OnLuaSkillBreak, with other arguments.</summary>
    [EventArguments("skill hash", "caster")] OnSkillBreakHash = 17,
    /// <summary>A projectile of the unit hits a target.</summary>
    [EventArguments("target", "skill hash", "heading in degrees", "skill", "battle effect", "projectile")] OnTrajectoryHit = 18,
    /// <summary>A hit of the unit reduced the HP of a target to 0. The event can be sent twice for one death.</summary>
    [EventArguments("target")] OnTargetUnitDeath = 19,
    /// <summary>The party goes through a portal.</summary>
    [EventArguments] BattlePortalTransfer = 20,
    BattlePortalOver = 21,
    EnterIdleState = 22,
    /// <summary>The unit fires a projectile.</summary>
    [EventArguments("skill hash", "skill", "projectile")] OnTrajectoryStart = 23,
    /// <summary>A unit entered the region. Sent to regions only.</summary>
    [EventArguments("who has stepped in")] OnEnterBattleRegion = 24,
    /// <summary>A unit left the region. Sent to regions only.</summary>
    [EventArguments("who has left")] OnExitBattleRegion = 25,
    /// <summary>The unit was damaged by a hit. Other damage, such as bleeding, does not send the event.</summary>
    [EventArguments("attacker", "skill", nameof(DAMAGE_TYPE), "damage in shown HP as a 64-bit value")] OnLuaHurted = 26,
    /// <summary>The unit is about to be damaged by a hit.</summary>
    [EventArguments("attacker", "skill", "cast", "skill hash")] OnLuaPreHurted = 27,
    /// <summary>A hit missed the unit or was dodged.</summary>
    [EventArguments("attacker", "skill", "cast", "skill hash")] OnLuaFinishPreHurted = 28,
    /// <summary>A hit of the unit missed.</summary>
    [EventArguments("target", "skill", "skill hash")] OnLuaHitMiss = 29,
    /// <summary>The unit enters an action state.</summary>
    [EventArguments("ACTION_STATE")] OnLuaEnterActionState = 30,
    /// <summary>The unit leaves an action state.</summary>
    [EventArguments("ACTION_STATE")] OnLuaExitActionState = 31,
    /// <summary>A grab has moved the unit to its target position.</summary>
    [EventArguments("who holds it")] OnLuaBeGrabShake = 32,
    /// <summary>A grab releases and throws the unit.</summary>
    [EventArguments] OnLuaBeGrabEnd = 33,
    OnLuaBeGrabBreak = 34,
    /// <summary>The unit starts to cast a skill.</summary>
    [EventArguments("skill", "skill hash", "script type of the skill", "cast", "initial id")] OnLuaFreeSkill = 35,
    /// <summary>
    /// The game checks whether a disabled follow-up skill can be cast. Sent for the player's input and for the AI, even if no button is pressed. A
    /// script can enable the skill in response, and the cast is then allowed.
    /// </summary>
    [EventArguments("skill")] OnLuaQteCheck = 36,
    /// <summary>The unit was lying on the ground and starts to crouch.</summary>
    [EventArguments] OnEnterLyingCrouch = 37,
    /// <summary>The unit stops crouching after it was lying on the ground.</summary>
    [EventArguments] OnExitLyingCrouch = 38,
    /// <summary>A buff was removed from the unit.</summary>
    [EventArguments("buff", nameof(BUFF_TYPE), "caster")] OnBuffRemoved = 39,
    /// <summary>The unit is about to die.</summary>
    [EventArguments] OnSelfWillDead = 40,
    /// <summary>A monster died that notifies this unit by BroadcastDeadMsgToUnit.</summary>
    [EventArguments("kind", "monster", "its x", "0", "its z")] OnOtherDead = 41,
    /// <summary>The unit survived a hit, and all effects of the hit have been applied.</summary>
    [EventArguments("attacker", "skill")] OnLuaFinishHurt = 42,
    /// <summary>A cast ended, and all callbacks that waited for its end have run.</summary>
    [EventArguments] OnSkillControlFinish = 43,
    /// <summary>The hero enters a room.</summary>
    [EventArguments("type of the room")] OnEnterScene = 44,
    /// <summary>The black screen before the battle has disappeared.</summary>
    [EventArguments] BattleFinishBlackScreen = 45,
    /// <summary>The hero was revived. Script changes to its attributes and skills were removed and can now be applied again.</summary>
    [EventArguments("type of the room")] OnRebirthFinish = 46,
    /// <summary>The unit summoned a job summon. Both skill arguments are 0 if a script summoned it.</summary>
    [EventArguments("monster", "initial id of the skill", "kind", "skill")] OnSummonMonster = 47,
    /// <summary>The level of a skill changed, or the skill was replaced by another one.</summary>
    [EventArguments("initial id")] OnSkillIdChange = 48,
    /// <summary>The job summon was created by a skill and now has its master. Sent to the job summon itself.</summary>
    [EventArguments] OnMasterSet = 49,
    /// <summary>The cooldown of a skill ended.</summary>
    [EventArguments("initial id of the skill", "its level")] OnSkillCDEnd = 50,
    /// <summary>The unit is fully created and can act.</summary>
    [EventArguments] OnCreateFinish = 51,
    /// <summary>A hit of the unit interrupts the skill that the target is casting.</summary>
    [EventArguments("target", "skill", "skill hash")] OnBreakSkillHurt = 52,
    /// <summary>The unit or one of its job summons killed a target with a skill.</summary>
    [EventArguments("target", "skill")] OnLuaSkillKill = 53,
    /// <summary>The unit starts to charge a skill.</summary>
    [EventArguments("skill")] OnLuaStartSkillCharge = 54,
    /// <summary>The unit stops charging a skill.</summary>
    [EventArguments("skill", "initial id")] OnLuaEndSkillCharge = 55,
    /// <summary>The HP of the unit changed. Not sent when a death protection or a revival restores HP.</summary>
    [EventArguments("by how much as stored")] OnLuaHpChange = 56,
    /// <summary>A job summon that was created by a skill of the unit has disappeared.</summary>
    [EventArguments("skill")] OnSummonMonsterDead = 57,
    /// <summary>A death protection saved the unit from dying.</summary>
    [EventArguments("uid of the script that gave it")] OnLuaActiveDeathProtection = 58,
    /// <summary>A buff was added to the unit.</summary>
    [EventArguments("buff", nameof(BUFF_TYPE), "caster", "skill", "duration in ms")] OnBuffAdd = 59,
    /// <summary>A skill of the unit hit a target that survived.</summary>
    [EventArguments("target", "skill")] OnLuaSkillNotKill = 60,
    /// <summary>A skill of the unit is about to change the HP of a target.</summary>
    [EventArguments("target", "skill")] OnLuaSkillStartChangeHp = 61,
    /// <summary>A projectile of the unit was removed.</summary>
    [EventArguments("skill hash", "skill", "projectile")] OnTrajectoryDispose = 62,
    /// <summary>The hero landed a hit, which continues its combo.</summary>
    [EventArguments("how many hits came in a row before")] OnComboRefresh = 63,
    /// <summary>The basic shield of the unit is used up.</summary>
    [EventArguments] OnShieldEmpty = 64,
    /// <summary>A hit of the unit was dodged.</summary>
    [EventArguments("target", "skill", "skill hash")] OnLuaHitAvoid = 65,
    /// <summary>The unit turned to the other side.</summary>
    [EventArguments] AfterChangeDirection = 66,
    /// <summary>A unit entered a halo that this unit carries.</summary>
    [EventArguments("who", "buff")] OnLuaUnitEnterHalo = 67,
    /// <summary>A unit left a halo that this unit carries.</summary>
    [EventArguments("who", "buff")] OnLuaUnitExitHalo = 68,
    /// <summary>The HP of the unit was locked or unlocked.</summary>
    [EventArguments("true or false")] OnUnitLockHpToggle = 69,
    /// <summary>The unit lies down to play dead, or gets up again.</summary>
    [EventArguments("true or false")] OnUnitFakeDeadStatus = 70,
    /// <summary>The unit was ordered to play dead, or to stop playing dead.</summary>
    [EventArguments("true or false")] OnUnitFakeDeadStatusToggle = 71,
    /// <summary>A buff on the unit takes effect.</summary>
    [EventArguments("buff", nameof(BUFF_TYPE), "caster", "skill")] OnBuffEnable = 72,
    /// <summary>A buff on the unit stops having an effect.</summary>
    [EventArguments("buff", nameof(BUFF_TYPE), "caster", "skill")] OnBuffDisable = 73,
    /// <summary>Any buff takes effect on a unit that has a buff from a halo of this unit.</summary>
    [EventArguments("who", "buff")] OnHaloTargetBuffEnable = 74,
    /// <summary>Any buff stops having an effect on a unit that has a buff from a halo of this unit.</summary>
    [EventArguments("who", "buff")] OnHaloTargetBuffDisable = 75,
    /// <summary>A buff from a halo of this unit takes effect on a target.</summary>
    [EventArguments("on whom", "buff")] BuffEnableInformHalo = 76,
    /// <summary>A buff from a halo of this unit stops having an effect on a target.</summary>
    [EventArguments("on whom", "buff")] BuffDisableInformHalo = 77,
    /// <summary>The unit moved along the ground.</summary>
    [EventArguments("x", "y", "z")] OnLuaUnitPosChange = 78,
    /// <summary>An attack box of the unit's skill hit no target.</summary>
    [EventArguments] AttackBoxHitEmpty = 79,
    /// <summary>The unit starts the cast time of a skill.</summary>
    [EventArguments("skill", "skill hash")] OnLuaSkillSingStart = 80,
    /// <summary>The cast time of a skill ended or was interrupted.</summary>
    [EventArguments("skill", "skill hash")] OnLuaSkillSingEnd = 81,
    /// <summary>The cast time of a skill ended without interruption.</summary>
    [EventArguments("skill", "skill hash")] OnLuaSkillSingFinish = 82,
    /// <summary>The last-stand skill of the unit ended.</summary>
    [EventArguments("caster", "skill hash", "skill")] OnGuiXiSkillFreeFinish = 83,
    /// <summary>The unit enters its last stand.</summary>
    [EventArguments("the unit itself")] EnterGuiXiState = 84,
    /// <summary>The unit casts its last-stand skill, which ends the last stand.</summary>
    [EventArguments("the unit itself")] ExitGuiXiState = 85,
    /// <summary>A shield of the unit was removed.</summary>
    [EventArguments("hash", "ShieldCreatorSourceType", "scriptId that a script gave")] OnLuaShieldRemove = 86,
    /// <summary>A battle script with isOpenBroadcast in its table row was opened on the unit.</summary>
    [EventArguments("row of BattlePandorasConfig", "row of BattlePandoraScriptsConfig")] OnLuaPandoraOpen = 87,
    /// <summary>An actor was added to the battle.</summary>
    [EventArguments("who")] OnSceneUnitEndCreate = 88,
    /// <summary>A unit died.</summary>
    [EventArguments("who")] OnSceneUnitDead = 89,
    /// <summary>The unit used a soft cancel.</summary>
    [EventArguments] OnSoftSkillCost = 90,
    /// <summary>The unit received a shield.</summary>
    [EventArguments("hash", "ShieldCreatorSourceType", "scriptId that a script gave")] OnLuaShieldCreate = 91,
    /// <summary>The cast of any unit ended. Sent only after a call to AddLogicEvent.</summary>
    [EventArguments("caster", "skill hash", "cast", "skill")] OnFinishFreeSkill = 92,
    /// <summary>The monster finished its spawn animation.</summary>
    [EventArguments] OnBirthFinish = 93,
    /// <summary>The unit was grabbed.</summary>
    [EventArguments("cast")] OnBeGrabSendToPandora = 94,
    /// <summary>Any unit starts a cast. Sent only after a call to AddLogicEvent.</summary>
    [EventArguments("caster", "initial id", "initial id of what it is cast as", "skill", "skill hash", "cast")] OnUnitStartFreeSkill = 95,
    /// <summary>Another unit received a buff. Sent only after a call to AddLogicEvent.</summary>
    [EventArguments("who", "buff")] OnUnitAddBuff = 96,
    /// <summary>Another unit lost a buff. Sent only after a call to AddLogicEvent.</summary>
    [EventArguments("who", "buff")] OnUnitRemoveBuff = 97,
    /// <summary>A hit is about to reach the unit. A script can prevent the hit by disabling the ability BeHit in response.</summary>
    [EventArguments("attacker", "skill", "skill as it is cast", "cast")] OnSelectedToHit = 98,
    /// <summary>The unit entered a halo.</summary>
    [EventArguments("who bears it", "buff", "buff hash")] OnLuaEnterHalo = 99,
    /// <summary>The unit left a halo.</summary>
    [EventArguments("who bears it", "buff", "buff hash")] OnLuaExitHalo = 100,
    /// <summary>It was decided whether a hit of the unit reaches a target.</summary>
    [EventArguments("target", "skill", "skill as it is cast", "cast")] OnLuaFinishSelectToHit = 101,
    /// <summary>A hero died. Sent only after a call to AddLogicEvent.</summary>
    [EventArguments("who")] OnSceneHeroDeadFinish = 102,
    /// <summary>Another unit is about to reduce the HP of this unit.</summary>
    [EventArguments("who", "how much as stored", nameof(DAMAGE_TYPE))] OnLuaStartDamageChangeHp = 103,
    /// <summary>The unit hits a target with an effect that causes no damage, such as healing.</summary>
    [EventArguments("target", "skill", "initial id")] OnLuaNotDamageAttackHit = 104,
    /// <summary>A script called TriggerPandoraEvent.</summary>
    [EventArguments("its number")] OnTriggerPandoraEvent = 105,
    /// <summary>The delay of an AddUnitDelayAction call has ended.</summary>
    [EventArguments("its text")] OnTriggerPandoraAction = 106,
    /// <summary>The hero's player clicked in the RemoveBear minigame.</summary>
    [EventArguments] OnLuaClickRemoveBear = 107,
    /// <summary>The random effects of the equipment have been applied.</summary>
    [EventArguments] OnRandEffectsApplyFinish = 108,
    /// <summary>The basic shield of the unit changed.</summary>
    [EventArguments("what is left in stored HP")] OnLuaBaseShieldChange = 109,
    /// <summary>A skill consumed items of the hero.</summary>
    [EventArguments("item", "number")] OnLuaSkillCostItems = 110,
    CounterSuccessEvent = 111,
    /// <summary>The HP of a monster that belongs to this unit changed.</summary>
    [EventArguments("who did it", "by how much as stored")] OnLuaHpChangeToMaster = 112,
    ShowCounterSkillEvent = 113,
    /// <summary>A unit entered a halo of a monster that belongs to this unit.</summary>
    [EventArguments("caster of the halo", "who", "buff", "servant")] OnLuaUnitEnterHaloToMaster = 114,
    /// <summary>A unit left a halo of a monster that belongs to this unit.</summary>
    [EventArguments("caster of the halo", "who", "buff", "servant")] OnLuaUnitExitHaloToMaster = 115,
    /// <summary>The game server sent a tower message. Sent to all monsters.</summary>
    [EventArguments("its text")] OnLuaTb80BreakTower = 116,
    /// <summary>The cast of a unit that belongs to this unit ended.</summary>
    [EventArguments("caster", "skill hash", "skill", "initial id", "cast")] OnLuaFinishFreeSkillToMaster = 117,
    /// <summary>The hero enters rage mode.</summary>
    [EventArguments] OnLuaStartAngrying = 118,
    /// <summary>The hero leaves rage mode.</summary>
    [EventArguments] OnLuaEndAngrying = 119,
    /// <summary>A dialogue ended while the room was waiting for one.</summary>
    [EventArguments("the dialogue that it waits for")] OnLuaDialogFinish = 120,
    /// <summary>The first event number that a halo element of a timeline can send to units that enter or leave it.</summary>
    [EventArguments("parameter of the element", "whether it enters", "who")] SkillHaloEventStart = 10000,
    /// <summary>The last event number that a halo element of a timeline can send.</summary>
    [EventArguments("parameter of the element", "whether it enters", "who")] SkillHaloEventEnd = 20000,
}
