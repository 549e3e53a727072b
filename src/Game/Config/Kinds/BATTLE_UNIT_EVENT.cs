using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Config.Kinds;

/// <summary>The events that a unit raises.</summary>
/// <remarks>
/// Units and projectiles are passed as entity ids, and positions in ten-thousandths of a metre. In the argument lists, "skill" is the id of a skill at a
/// specific level, and "base id" is the id that all levels of the skill share. "skill hash" identifies a skill of a particular unit, and "cast" identifies a
/// single use of a skill. Dividing a 64-bit integer by an integer discards the remainder, so convert it first: tonumber(args[4]) / maxHp.
/// </remarks>
public enum BATTLE_UNIT_EVENT
{
    None = 0,
    /// <summary>
    /// Raised after a hit has damaged the unit. In scripts, use <see cref="OnLuaHurted"/> instead, because scripts cannot read the argument of this event.
    /// </summary>
    [EventArguments("hit")]
    OnHurted = 1,
    /// <summary>Raised when an airborne unit reaches its apex and starts to fall.</summary>
    [EventArguments]
    OnMoveTop = 2,
    /// <summary>Raised when the unit lands on the ground.</summary>
    [EventArguments]
    OnHitGround = 3,
    /// <summary>Raised before one of the unit's hits damages a target.</summary>
    [EventArguments("target", "skill", "skill hash")]
    OnHitLua = 4,
    /// <summary>
    /// Raised when one of the unit's projectiles reaches the end of its path. "side" is 1 if the projectile was flying towards +x, and 0 otherwise. For
    /// circling projectiles, "side" is 90 if the projectile is on the +x side of the circle's centre, and 270 otherwise.
    /// </summary>
    [EventArguments("x", "y", "z", "skill", "battle effect", "side", "projectile")]
    OnLuaMoveEnd = 5,
    /// <summary>Raised when the unit starts a basic attack.</summary>
    [EventArguments("skill")]
    OnLuaNormalAttack = 6,
    /// <summary>Raised when one of the unit's basic attacks hits a target.</summary>
    [EventArguments("target", "skill")]
    OnLuaNormalAttackToTarget = 7,
    /// <summary>Raised when one of the unit's basic attacks kills a target.</summary>
    [EventArguments("target", "skill")]
    OnLuaNormalAttackKill = 8,
    /// <summary>Raised when one of the unit's hits has damaged a target.</summary>
    [EventArguments("target", "skill", "skill hash", "the unit itself", "battle effect", nameof(DAMAGE_TYPE), nameof(DAMAGE_ELEMENT_TYPE),
        "damage as displayed to the player, as a 64-bit integer",
        "2 for a normal hit, 3 for a critical hit")]
    OnLuaHurtTarget = 9,
    /// <summary>Raised once per battle, after the hero has been created. For an event that is raised in every room, see <see cref="OnEnterScene"/>.</summary>
    [EventArguments]
    OnLuaHeroInited = 10,
    OnLuaShapeShiftIn = 11,
    OnLuaShapeShiftOut = 12,
    /// <summary>
    /// Raised for each piece of equipment when the hero is created or revived. The equipment's own scripts start later and do not receive the event.
    /// </summary>
    [EventArguments("equipment id", "whether the equipment is a weapon")]
    OnLuaPutOnEquip = 13,
    OnLuaPutOffEquip = 14,
    /// <summary>Raised when a cast ends or is interrupted. Not raised if the next skill of the same chain starts before the cast has ended.</summary>
    [EventArguments("caster", "skill hash", "skill", "base id", "cast")]
    OnLuaSkillFreeFinish = 15,
    /// <summary>Raised when a skill is interrupted, except during cast time, charging or aiming.</summary>
    [EventArguments("skill", "base id", "cast", "skill hash")]
    OnLuaSkillBreak = 16,
    /// <summary>Raised together with <see cref="OnLuaSkillBreak"/>, but with the caster as one of the arguments.</summary>
    [EventArguments("skill hash", "caster")]
    OnSkillBreakHash = 17,
    /// <summary>Raised when one of the unit's projectiles hits a target.</summary>
    [EventArguments("target", "skill hash", "flight direction in degrees", "skill", "battle effect", "projectile")]
    OnTrajectoryHit = 18,
    /// <summary>Raised when one of the unit's hits kills a target. Can be raised twice for the same kill.</summary>
    [EventArguments("target")]
    OnTargetUnitDeath = 19,
    /// <summary>Raised when the party goes through a portal.</summary>
    [EventArguments]
    BattlePortalTransfer = 20,
    BattlePortalOver = 21,
    EnterIdleState = 22,
    /// <summary>Raised when the unit fires a projectile.</summary>
    [EventArguments("skill hash", "skill", "projectile")]
    OnTrajectoryStart = 23,
    /// <summary>Raised when a unit enters the region, unless the region's repeatCount is used up. Only regions raise this event.</summary>
    [EventArguments("unit that entered")]
    OnEnterBattleRegion = 24,
    /// <summary>
    /// Raised when a unit leaves the region, unless the region's repeatCount is used up. Only regions raise this event. Not raised when a unit dies inside the
    /// region, or when the region disappears or becomes inactive. A script that changes units when they enter must therefore remember these units, and revert
    /// the changes in its "Stop" function.
    /// </summary>
    [EventArguments("unit that left")]
    OnExitBattleRegion = 25,
    /// <summary>
    /// Raised when a hit has damaged the unit. Not raised for other damage, such as bleeding. Scripts usually do not receive it for a lethal hit, because the
    /// death ends them first. To react to a lethal hit, use <see cref="OnLuaHpChange"/>.
    /// </summary>
    [EventArguments("attacker", "skill", nameof(DAMAGE_TYPE), "damage as displayed to the player, as a 64-bit integer")]
    OnLuaHurted = 26,
    /// <summary>Raised before a hit damages the unit.</summary>
    [EventArguments("attacker", "skill", "cast", "skill hash")]
    OnLuaPreHurted = 27,
    /// <summary>Raised when an attack on the unit misses or is dodged.</summary>
    [EventArguments("attacker", "skill", "cast", "skill hash")]
    OnLuaFinishPreHurted = 28,
    /// <summary>Raised when an attack by the unit misses.</summary>
    [EventArguments("target", "skill", "skill hash")]
    OnLuaHitMiss = 29,
    /// <summary>Raised when the unit enters an action state.</summary>
    [EventArguments("ACTION_STATE")]
    OnLuaEnterActionState = 30,
    /// <summary>Raised when the unit leaves an action state.</summary>
    [EventArguments("ACTION_STATE")]
    OnLuaExitActionState = 31,
    /// <summary>Raised when a grabbed unit reaches the target position of the grab.</summary>
    [EventArguments("unit that holds this unit")]
    OnLuaBeGrabShake = 32,
    /// <summary>Raised when the unit is released from certain types of grabs, such as throws.</summary>
    [EventArguments]
    OnLuaBeGrabEnd = 33,
    OnLuaBeGrabBreak = 34,
    /// <summary>Raised when the unit starts to cast a skill.</summary>
    [EventArguments("skill", "skill hash", "skillPandora of the skill", "cast", "base id")]
    OnLuaFreeSkill = 35,
    /// <summary>
    /// Raised before the next skill of a combo is selected, if the combo's QTE (quick-time event) skill is disabled. Scripts can respond by enabling the QTE
    /// skill, so that it is cast instead of the next skill.
    /// </summary>
    [EventArguments("skill")]
    OnLuaQteCheck = 36,
    /// <summary>Raised when a knocked-down unit rises to a crouch before it stands up.</summary>
    [EventArguments]
    OnEnterLyingCrouch = 37,
    /// <summary>Raised when a unit leaves the crouch that follows a knockdown, because it was hit or starts to stand up.</summary>
    [EventArguments]
    OnExitLyingCrouch = 38,
    /// <summary>Raised after a buff has been removed from the unit.</summary>
    [EventArguments("buff", nameof(BUFF_TYPE), "caster")]
    OnBuffRemoved = 39,
    /// <summary>
    /// Raised before the unit dies. If the unit has lost all HP, scripts that were started by its buffs do not receive this event, because the buffs have
    /// already been removed. Such scripts can use <see cref="OnLuaHpChange"/>, and check whether the HP is 0.
    /// </summary>
    [EventArguments]
    OnSelfWillDead = 40,
    /// <summary>Raised when a script calls BroadcastDeadMsgToUnit to report the death of another monster to this unit.</summary>
    [EventArguments("MonsterConfig id", "monster", "x of the monster", "0", "z of the monster")]
    OnOtherDead = 41,
    /// <summary>Raised when the unit has survived a hit and the hit has been fully processed.</summary>
    [EventArguments("attacker", "skill")]
    OnLuaFinishHurt = 42,
    /// <summary>Raised after a cast has ended and its end callbacks have been called.</summary>
    [EventArguments]
    OnSkillControlFinish = 43,
    /// <summary>Raised when the hero enters a room.</summary>
    [EventArguments("room type")]
    OnEnterScene = 44,
    /// <summary>Raised when the battle starts and the screen fades in from black. In PvP battles, a countdown follows.</summary>
    [EventArguments]
    BattleFinishBlackScreen = 45,
    /// <summary>
    /// Raised after the hero has been revived. Revival removes changes to attributes and skills, so scripts on other units must reapply them here.
    /// </summary>
    [EventArguments("room type")]
    OnRebirthFinish = 46,
    /// <summary>Raised when the unit summons a JobSummon monster. If a script summoned the monster, the event's two skill arguments are 0.</summary>
    [EventArguments("monster", "base id of the skill", "MonsterConfig id", "skill")]
    OnSummonMonster = 47,
    /// <summary>Raised when the level of a skill changes or the skill is replaced by another one.</summary>
    [EventArguments("base id")]
    OnSkillIdChange = 48,
    /// <summary>Raised on a JobSummon monster after a skill has summoned it and its owner has been set.</summary>
    [EventArguments]
    OnMasterSet = 49,
    /// <summary>Raised when the cooldown of a skill ends.</summary>
    [EventArguments("base id", "skill level")]
    OnSkillCDEnd = 50,
    /// <summary>Raised when the unit's attributes, skills and bonus effects are ready. The unit is not in the room yet and cannot act.</summary>
    [EventArguments]
    OnCreateFinish = 51,
    /// <summary>Raised when one of the unit's hits interrupts the target's skill and counts as a counter hit.</summary>
    [EventArguments("target", "skill", "skill hash")]
    OnBreakSkillHurt = 52,
    /// <summary>Raised when the unit or one of its JobSummon monsters kills a target with a skill.</summary>
    [EventArguments("target", "skill")]
    OnLuaSkillKill = 53,
    /// <summary>Raised when the unit starts to charge a skill.</summary>
    [EventArguments("skill")]
    OnLuaStartSkillCharge = 54,
    /// <summary>Raised when the unit stops charging a skill.</summary>
    [EventArguments("skill", "base id")]
    OnLuaEndSkillCharge = 55,
    /// <summary>
    /// Raised when the unit is healed or damaged, even if its HP stays the same. In this case, the reported change is 0. The reported change does not include
    /// HP restored by death protection. A listener that changes the HP itself raises the event again, so it must check the change or the HP first.
    /// </summary>
    [EventArguments("change in internal HP")]
    OnLuaHpChange = 56,
    /// <summary>Raised when one of the unit's JobSummon monsters despawns. Not raised if a script summoned the monster.</summary>
    [EventArguments("skill")]
    OnSummonMonsterDead = 57,
    /// <summary>Raised when death protection prevents the unit's death.</summary>
    [EventArguments("uid of the script that added the protection")]
    OnLuaActiveDeathProtection = 58,
    /// <summary>Raised after a buff has been added to the unit.</summary>
    [EventArguments("buff", nameof(BUFF_TYPE), "caster", "skillId from the buff's row in BuffsConfig (usually 0)", "duration in ms")]
    OnBuffAdd = 59,
    /// <summary>Raised when one of the unit's skills hits a target without killing it.</summary>
    [EventArguments("target", "skill")]
    OnLuaSkillNotKill = 60,
    /// <summary>Raised before one of the unit's skills changes a target's HP.</summary>
    [EventArguments("target", "skill")]
    OnLuaSkillStartChangeHp = 61,
    /// <summary>Raised when one of the unit's projectiles despawns.</summary>
    [EventArguments("skill hash", "skill", "projectile")]
    OnTrajectoryDispose = 62,
    /// <summary>Raised when the hero lands a hit that starts or extends a combo.</summary>
    [EventArguments("number of previous hits in the combo")]
    OnComboRefresh = 63,
    /// <summary>Raised when the shield from SetUnitShield is depleted.</summary>
    [EventArguments]
    OnShieldEmpty = 64,
    /// <summary>Raised when a hit of the unit is dodged.</summary>
    [EventArguments("target", "skill", "skill hash")]
    OnLuaHitAvoid = 65,
    /// <summary>Raised when the unit has turned around.</summary>
    [EventArguments]
    AfterChangeDirection = 66,
    /// <summary>
    /// Raised when a unit enters one of this unit's auras. Not raised if the aura has a haloEnterType other than Direct. In this case, call IsUnitInHalo.
    /// </summary>
    [EventArguments("unit that entered", "buff")]
    OnLuaUnitEnterHalo = 67,
    /// <summary>
    /// Raised when a unit leaves an aura of this unit, but not when the aura ends. Not raised if the aura has a haloExitType other than Direct.
    /// </summary>
    [EventArguments("unit that left", "buff")]
    OnLuaUnitExitHalo = 68,
    /// <summary>Raised when the unit's HP first reaches its minimum (see SetUnitCanLockHp), or when a script calls SetUnitLockHpStatus.</summary>
    [EventArguments("whether the HP is locked")]
    OnUnitLockHpToggle = 69,
    /// <summary>Raised when the unit lies down to play dead, or gets up again.</summary>
    [EventArguments("whether the unit plays dead")]
    OnUnitFakeDeadStatus = 70,
    /// <summary>Raised when the unit is ordered to play dead, or to stop playing dead.</summary>
    [EventArguments("whether the unit should play dead")]
    OnUnitFakeDeadStatusToggle = 71,
    /// <summary>Raised when a buff on the unit takes effect.</summary>
    [EventArguments("buff", nameof(BUFF_TYPE), "caster", "skillId from the buff's row in BuffsConfig (usually 0)")]
    OnBuffEnable = 72,
    /// <summary>Raised when a buff on the unit is deactivated.</summary>
    [EventArguments("buff", nameof(BUFF_TYPE), "caster", "skillId from the buff's row in BuffsConfig (usually 0)")]
    OnBuffDisable = 73,
    /// <summary>Raised when any buff takes effect on a unit that is affected by one of this unit's auras.</summary>
    [EventArguments("affected unit", "buff")]
    OnHaloTargetBuffEnable = 74,
    /// <summary>Raised when any buff is deactivated on a unit that is affected by one of this unit's auras.</summary>
    [EventArguments("affected unit", "buff")]
    OnHaloTargetBuffDisable = 75,
    /// <summary>Raised when a buff from one of this unit's auras is no longer blocked by another buff on the target.</summary>
    [EventArguments("affected unit", "buff")]
    BuffEnableInformHalo = 76,
    /// <summary>Raised when a buff from one of this unit's auras is deactivated on a target while the aura is still active.</summary>
    [EventArguments("affected unit", "buff")]
    BuffDisableInformHalo = 77,
    /// <summary>Raised in every logic step while the unit moves horizontally, except during most dashes.</summary>
    [EventArguments("x", "y", "z")]
    OnLuaUnitPosChange = 78,
    /// <summary>Raised when an attack's hitbox does not hit any target.</summary>
    [EventArguments]
    AttackBoxHitEmpty = 79,
    /// <summary>Raised when the unit starts casting a skill that has a cast time.</summary>
    [EventArguments("skill", "skill hash")]
    OnLuaSkillSingStart = 80,
    /// <summary>Raised when a skill's cast time ends or the cast is interrupted.</summary>
    [EventArguments("skill", "skill hash")]
    OnLuaSkillSingEnd = 81,
    /// <summary>Raised when the cast time of a skill ends without interruption.</summary>
    [EventArguments("skill", "skill hash")]
    OnLuaSkillSingFinish = 82,
    /// <summary>Raised when a cast of the unit's last-stand skill ends. See <see cref="EnterGuiXiState"/> for an explanation of last stands.</summary>
    [EventArguments("caster", "skill hash", "skill")]
    OnGuiXiSkillFreeFinish = 83,
    /// <summary>Raised when the unit enters its last stand, during which hits cannot reduce its HP below a minimum.</summary>
    [EventArguments("the unit itself")]
    EnterGuiXiState = 84,
    /// <summary>Raised when the unit's last stand ends because the unit has cast its last-stand skill.</summary>
    [EventArguments("the unit itself")]
    ExitGuiXiState = 85,
    /// <summary>Raised after a shield has been removed from the unit.</summary>
    [EventArguments("shield hash", "ShieldCreatorSourceType", "scriptId that the script passed")]
    OnLuaShieldRemove = 86,
    /// <summary>Raised when a battle script starts on the unit, if the script has isOpenBroadcast set.</summary>
    [EventArguments("BattlePandoraConfig id", "BattlePandoraScriptConfig id")]
    OnLuaPandoraOpen = 87,
    /// <summary>Raised after an actor has been added to the battle.</summary>
    [EventArguments("added actor")]
    OnSceneUnitEndCreate = 88,
    /// <summary>Raised when any unit dies.</summary>
    [EventArguments("dead unit")]
    OnSceneUnitDead = 89,
    /// <summary>Raised when the unit uses a soft cancel.</summary>
    [EventArguments]
    OnSoftSkillCost = 90,
    /// <summary>Raised when the unit receives a shield.</summary>
    [EventArguments("shield hash", "ShieldCreatorSourceType", "scriptId that the script passed")]
    OnLuaShieldCreate = 91,
    /// <summary>Raised when any unit finishes or aborts a cast. Only received by units that have subscribed with AddLogicEvent.</summary>
    [EventArguments("caster", "skill hash", "cast", "skill")]
    OnFinishFreeSkill = 92,
    /// <summary>Raised when the monster has finished its spawn animation.</summary>
    [EventArguments]
    OnBirthFinish = 93,
    /// <summary>Raised when the unit is grabbed.</summary>
    [EventArguments("cast")]
    OnBeGrabSendToPandora = 94,
    /// <summary>Raised when any unit starts a cast. Only received by units that have subscribed with AddLogicEvent.</summary>
    [EventArguments("caster", "base id", "base id of the skill that is actually cast", "skill", "skill hash", "cast")]
    OnUnitStartFreeSkill = 95,
    /// <summary>Raised when another unit receives a buff. Only received by units that have subscribed with AddLogicEvent.</summary>
    [EventArguments("other unit", "buff")]
    OnUnitAddBuff = 96,
    /// <summary>Raised when another unit loses a buff. Only received by units that have subscribed with AddLogicEvent.</summary>
    [EventArguments("other unit", "buff")]
    OnUnitRemoveBuff = 97,
    /// <summary>Raised before a hit reaches the unit. Scripts can disable the unit's BeHit ability to prevent the hit.</summary>
    [EventArguments("attacker", "skill", "skill that is actually cast", "cast")]
    OnSelectedToHit = 98,
    /// <summary>Raised when the unit enters an aura. Not raised if the aura has a haloEnterType other than Direct. In this case, call IsUnitInHalo.</summary>
    [EventArguments("owner of the aura", "buff", "buff hash")]
    OnLuaEnterHalo = 99,
    /// <summary>
    /// Raised when the unit leaves an aura, or when the aura ends. If the aura has a haloExitType other than Direct, only raised when it ends.
    /// </summary>
    [EventArguments("owner of the aura", "buff", "buff hash")]
    OnLuaExitHalo = 100,
    /// <summary>
    /// Raised on the attacker after it selects a target for a hit, even if the target prevents the hit. The target's <see cref="OnSelectedToHit"/> is raised
    /// first.
    /// </summary>
    [EventArguments("target", "skill", "skill that is actually cast", "cast")]
    OnLuaFinishSelectToHit = 101,
    /// <summary>Raised when a hero dies. Only received by units that have subscribed with AddLogicEvent.</summary>
    [EventArguments("dead hero")]
    OnSceneHeroDeadFinish = 102,
    /// <summary>Raised before another unit reduces the HP of this unit.</summary>
    [EventArguments("attacker", "lost amount in internal HP", nameof(DAMAGE_TYPE))]
    OnLuaStartDamageChangeHp = 103,
    /// <summary>Raised when the unit hits a target with a non-damaging effect, such as healing.</summary>
    [EventArguments("target", "skill", "base id")]
    OnLuaNotDamageAttackHit = 104,
    /// <summary>Raised when a script calls TriggerPandoraEvent.</summary>
    [EventArguments("number that the script passed")]
    OnTriggerPandoraEvent = 105,
    /// <summary>Raised when the delay passed to AddUnitDelayAction has elapsed.</summary>
    [EventArguments("string that the script passed")]
    OnTriggerPandoraAction = 106,
    /// <summary>Raised when the player controlling the hero clicks in the RemoveBear minigame.</summary>
    [EventArguments]
    OnLuaClickRemoveBear = 107,
    /// <summary>Raised when the bonus effects of the equipment have been applied.</summary>
    [EventArguments]
    OnRandEffectsApplyFinish = 108,
    /// <summary>Raised when the shield from SetUnitShield changes.</summary>
    [EventArguments("remaining shield in internal HP, as a 64-bit integer")]
    OnLuaBaseShieldChange = 109,
    /// <summary>Raised when one of the hero's skills consumes items.</summary>
    [EventArguments("item id", "number of items")]
    OnLuaSkillCostItems = 110,
    CounterSuccessEvent = 111,
    /// <summary>Raised when one of this unit's summoned monsters gains or loses HP.</summary>
    [EventArguments("unit that caused the change", "change in internal HP")]
    OnLuaHpChangeToMaster = 112,
    ShowCounterSkillEvent = 113,
    /// <summary>
    /// Raised when a unit enters an aura of one of this unit's summoned monsters. Not raised if the aura has a haloEnterType other than Direct. In this case,
    /// call IsUnitInHalo.
    /// </summary>
    [EventArguments("caster of the aura", "unit that entered", "buff", "monster with the aura")]
    OnLuaUnitEnterHaloToMaster = 114,
    /// <summary>
    /// Raised on the summoner when a unit leaves the aura of a summoned monster. Not raised when the aura itself ends, or if the aura has a haloExitType other
    /// than Direct.
    /// </summary>
    [EventArguments("caster of the aura", "unit that left", "buff", "monster with the aura")]
    OnLuaUnitExitHaloToMaster = 115,
    /// <summary>Raised on every monster when the game server sends the custom message Tb80BreakTower.</summary>
    [EventArguments("message text")]
    OnLuaTb80BreakTower = 116,
    /// <summary>Raised when one of this unit's summoned monsters finishes casting a skill or is interrupted while casting.</summary>
    [EventArguments("caster", "skill hash", "skill", "base id", "cast")]
    OnLuaFinishFreeSkillToMaster = 117,
    /// <summary>Raised when the hero enters rage mode.</summary>
    [EventArguments]
    OnLuaStartAngrying = 118,
    /// <summary>Raised when the hero leaves rage mode.</summary>
    [EventArguments]
    OnLuaEndAngrying = 119,
    /// <summary>
    /// Raised when any dialogue ends while the room is waiting for a specific dialogue. The argument is the dialogue that the room is waiting for, even if a
    /// different one has ended.
    /// </summary>
    [EventArguments("dialogue that the room is waiting for")]
    OnLuaDialogFinish = 120,
    /// <summary>The first event id that auras in skill timelines can use. An aura raises its event when a unit enters or leaves it.</summary>
    [EventArguments("parameter of the element", "whether the unit entered", "unit")]
    SkillHaloEventStart = 10000,
    /// <summary>The end of the range of event ids that is reserved for auras in skill timelines.</summary>
    [EventArguments("parameter of the element", "whether the unit entered", "unit")]
    SkillHaloEventEnd = 20000,
}
