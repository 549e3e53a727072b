using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Scripts;

// Functions for positions, directions, rooms and their layers, and for interrupting units. Positions are returned as {x, y, z}.
public static partial class PandoraSystem
{
    /// <summary>Returns the unit's position in ten-thousandths of a metre, or an empty list if the unit does not exist. y is the height.</summary>
    public static int[] GetUnitPosition(int unitId) => GetUnit(unitId) is { } unit ? ToCoordinates(unit.GetPosition()) : [];

    /// <summary>Returns 1 if the unit faces +x and -1 if it faces -x, or 0 if it does not exist.</summary>
    public static int GetUnitFace(int unitId) => GetUnit(unitId)?.GetFaceDirection() ?? 0;

    /// <summary>Returns whether two units face each other along the x axis.</summary>
    public static bool IsFaceToFace(int unitId, int targetId) =>
        GetUnit(unitId) is { } unit && GetUnit(targetId) is { } target && unit.GetPosition().x != target.GetPosition().x && AreFacingEachOther(unit, target);

    /// <summary>
    /// Teleports a unit to the given position. If the position is blocked or outside the room, the unit moves only along the x or z axis, or not at all.
    /// </summary>
    public static void ForceSetPosition(int unitId, int x, int y, int z) => GetUnit(unitId)?.SetPosition(new FVector3(x, y, z), true);

    /// <summary>Turns the unit towards a position.</summary>
    public static void ForceSetFace(int unitId, int faceX, int faceY, int faceZ) => GetUnit(unitId)?.LookTarget(new FVector3(faceX, faceY, faceZ));

    /// <summary>Moves a hero or monster to the given position.</summary>
    /// <param name="face">The direction that the unit faces: 1 for +x, any other value for -x.</param>
    /// <param name="resetAI">If true, interrupts the current AI action. A hero also stops casting, unless the skill is still in its cast time or charging
    /// phase.</param>
    public static void ForceChangeUnitPos(int unitId, int x, int y, int z, int face, bool resetAI = true)
    {
        if (GetHeroOrMonster(unitId) is not { } actor)
            return;
        if (resetAI && actor.Type == ENTITY_TYPE.Monster)
            actor.Agent?.Action_ResetAction();
        actor.SetRotation(new FVector3(0f, face == 1 ? 90 : 270, 0), true);
        actor.SetPosition(new FVector3(x, y, z), true);
        if (resetAI && actor.Type == ENTITY_TYPE.Hero)
            InterruptSkillAndResetAi(actor);
    }

    /// <summary>Teleports the attacker to the far side of the target along the x axis, and turns it towards the target.</summary>
    /// <param name="distance">The distance to the target in ten-thousandths of a metre.</param>
    /// <param name="targetId">0 = the current target of the attacker's AI.</param>
    public static void MoveToTargetBack(int attackerId, int distance, int targetId = 0)
    {
        if (GetActor(attackerId) is not { } attacker || (targetId == 0 ? attacker.Agent?.Target : GetUnit(targetId)) is not { } target)
            return;
        var position = target.GetPosition();
        attacker.SetPosition(position + new FVector3(attacker.GetPosition().x < position.x ? distance : -distance, 0, 0), true);
        attacker.LookTarget(position);
    }

    /// <summary>Stores a position for an actor.</summary>
    /// <param name="tag">The name that identifies the position. Not case-sensitive.</param>
    public static void SetActorTagPos(int entityId, string? tag, int x, int y, int z) => GetActor(entityId)?.SetTagPos(tag ?? "", new FVector3(x, y, z));

    /// <summary>
    /// Returns the position stored under the given tag, in ten-thousandths of a metre. Returns the actor's own position if the tag is not set, or zeros if the
    /// actor does not exist.
    /// </summary>
    public static int[] GetActorTagPos(int entityId, string? tag)
    {
        var position = FVector3.zero;
        GetActor(entityId)?.GetTagPos(tag ?? "", out position);
        return ToCoordinates(position);
    }

    /// <summary>Returns the centre of the unit's room at ground level, in ten-thousandths of a metre.</summary>
    public static int[] GetSceneCenter(int unitId) => GetBlockData(unitId) is { } blocks ? [blocks.GetCenterX(), 0, blocks.GetCenterZ()] : [];

    /// <summary>Returns the minimum x of the unit's room in ten-thousandths of a metre, or -1 if the unit does not exist.</summary>
    public static int GetSceneLeftX(int unitId) => GetBlockData(unitId)?.GetMinX() ?? -1;

    /// <summary>Returns the maximum x of the unit's room in ten-thousandths of a metre, or -1 if the unit does not exist.</summary>
    public static int GetSceneRightX(int unitId) => GetBlockData(unitId)?.GetMaxX() ?? -1;

    /// <summary>Returns the bounds of the room as {minX, maxX, minZ, maxZ} in ten-thousandths of a metre, or zeros if there is no room.</summary>
    public static int[] GetBattleSceneBlockSize() =>
        CurScene?.BlockData is { } blocks ? [blocks.GetMinX(), blocks.GetMaxX(), blocks.GetMinZ(), blocks.GetMaxZ()] : new int[4];

    /// <summary>Returns whether a position is blocked by an obstacle or outside the current room. Also returns true if there is no current room.</summary>
    public static bool CheckPosIsInBlock(int x, int y, int z) => CurScene?.BlockData.IsInBlock(new FVector3(x, y, z)) ?? true;

    /// <summary>Converts a position from room to world coordinates. The result is on the ground and clamped to the bounds of the room.</summary>
    /// <param name="posY">Unused.</param>
    public static int[] GetScenePosByFixed(int posX, int posY, int posZ) =>
        ToCoordinates(CurScene == null ? FVector3.zero : BattleHelper.CalcFixPosInScene(posX, 0, posZ));

    /// <summary>
    /// Returns one of the current room's custom positions in ten-thousandths of a metre, or zeros if the index is invalid. The index is zero-based.
    /// </summary>
    public static int[] GetCustomPosition(int posIndex) =>
        ToCoordinates(CurScene?.Room.SceneData.CustomPositon is { } places && (uint)posIndex < places.Count ? places[posIndex].Position : FVector3.zero);

    /// <summary>Returns the position of the first region of the given type, in ten-thousandths of a metre, or nil if there is none.</summary>
    public static int[]? GetRegionWithTypePos(LevelSceneRegionConfigType type) =>
        CurScene?.GetRegionWithType(type) is { } region ? ToCoordinates(region.GetPosition()) : null;

    /// <summary>Returns the scene layer of the unit, or Layer0 if the unit does not exist. Units in Layer1 cannot interact with units in Layer2.</summary>
    public static LayerSceneTag GetUnitSceneLayer(int unitId) => GetUnit(unitId)?.GetSceneTag() ?? LayerSceneTag.Layer0;

    /// <summary>Returns the scene layer of a hero, or Layer0 for other units.</summary>
    public static LayerSceneTag GetUnitLayer(int unitId) => GetHero(unitId)?.GetSceneTag() ?? LayerSceneTag.Layer0;

    /// <summary>Moves a hero from layer 1 to layer 2 or back, with or without its summons. This only works in rooms with layers.</summary>
    public static void ChangeUnitSceneLayer(int unitId, bool isCarrySummon)
    {
        if (GetUnitLayer(unitId) is (LayerSceneTag.Layer1 or LayerSceneTag.Layer2) and var layer)
            SetUnitSceneLayer(unitId, layer == LayerSceneTag.Layer1 ? LayerSceneTag.Layer2 : LayerSceneTag.Layer1, isCarrySummon);
    }

    /// <summary>Moves a hero to the given layer, with or without its summons. This only works in rooms with layers.</summary>
    public static void SetUnitSceneLayer(int unitId, LayerSceneTag layer, bool isCarrySummon = true)
    {
        if (GetHero(unitId) is { } hero)
            CurScene!.ApplyHeroToSceneLayer(hero, layer, isCarrySummon);
    }

    /// <summary>
    /// Moves a hero to the given layer like <see cref="SetUnitSceneLayer"/>. If isSceneLayerReborn is set in the global configuration, first kills the hero's
    /// summons and removes all buffs and other temporary effects from the hero. Does nothing if the scene layers are not active.
    /// </summary>
    public static void TransferHeroSceneLayer(int unitId, LayerSceneTag layer, bool isCarrySummon)
    {
        if (GetHero(unitId) is { CurScene.SenceLayerVisibleActive: true } hero && GlobalConfig.isSceneLayerReborn)
            hero.TransferSceneLayerRefresh();
        SetUnitSceneLayer(unitId, layer, isCarrySummon);
    }

    /// <summary>Returns whether the scene layers of two actors allow them to interact.</summary>
    /// <param name="x">The entity id of the first actor.</param>
    /// <param name="y">The entity id of the second actor.</param>
    public static bool IsInSameLayer(int x, int y) =>
        GetActor(x) is { } one && GetActor(y) is { } other
        && (!CurScene!.SenceLayerVisibleActive || BattleHelper.IsInSameLayer(one.GetSceneTag(), other.GetSceneTag()));

    /// <summary>Disables or enables an ability of a unit. Each call that disables an ability needs a matching call that enables it.</summary>
    public static void SetUnitStateAbility(int unitId, UNIT_ABILITY_TYPE abilityType, bool enable) =>
        GetUnit(unitId)?.StateController.SetAbilityEnable(abilityType, enable);

    /// <summary>Enables or disables one of a unit's abilities. Same as <see cref="SetUnitStateAbility"/>.</summary>
    public static void ChangeUnitAbility(int unitId, UNIT_ABILITY_TYPE abilityId, bool enable) => SetUnitStateAbility(unitId, abilityId, enable);

    /// <summary>Plays a clip in place of a battle idle animation, until another animation starts. Only affects idle actors.</summary>
    /// <param name="type">The animation to replace: 1 for the first battle idle animation, 2 for the second.</param>
    /// <param name="aniName">The path of the clip in the Animation folder, such as humanoid/idle.</param>
    public static void ForceUnitEnterIdleWithAni(int unitId, int type, string? aniName)
    {
        if (type is 1 or 2 && !string.IsNullOrEmpty(aniName) && IsUnitInState(unitId, ACTION_STATE.Idle))
            GetActor(unitId)!.AniController?.PlayAnim(type == 1 ? "action_battleIdle1" : "action_battleIdle2", aniName);
    }

    /// <summary>Releases an actor that is grabbed.</summary>
    public static void ForceBeGrabbedRelease(int unitId) => GetActionState<BeGrabbedActionState>(unitId)?.ForceRelease();

    /// <summary>Interrupts the skill that an actor is casting. If the actor is a hero, also ends the skill's cooldown.</summary>
    public static void ForceBreakAndReset(int unitId)
    {
        if (GetActor(unitId)?.SkillController is not { m_CurFreeSkill: { } skill } skills)
            return;
        skills.ForceBreak();
        skill.m_ComboSkill?.EndCoolDown(true);
    }

    private static ISceneBlockData? GetBlockData(int unitId) => GetUnit(unitId)?.CurScene?.BlockData;

    /// <summary>
    /// Interrupts the actor's skill, unless it is still in its cast time or charging phase. Also interrupts the current AI action if the AI is enabled.
    /// </summary>
    private static void InterruptSkillAndResetAi(BattleActor actor)
    {
        if (actor.SkillController.IsInFreeSkillLogicFrame())
            actor.SkillController.ForceBreak();
        if (actor.AIEnable)
            actor.Agent?.Action_ResetAction();
    }
}
