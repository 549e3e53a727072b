using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Scripts;

// Where units stand and look, the room and its layers, and forcing units out of what they do. A position is the list x, y, z.
public static partial class PandoraSystem
{
    /// <summary>Where the unit stands: x, y (up) and z in position units. An empty list without the unit.</summary>
    public static int[] GetUnitPosition(int unitId) => GetUnit(unitId) is { } unit ? ToCoordinates(unit.GetPosition()) : [];

    /// <summary>1 when the unit looks along +x, else -1; 0 without the unit.</summary>
    public static int GetUnitFace(int unitId) => GetUnit(unitId)?.GetFaceDirection() ?? 0;

    /// <summary>Whether two units look at each other along the stage.</summary>
    public static bool IsFaceToFace(int unitId, int targetId) =>
        GetUnit(unitId) is { } unit && GetUnit(targetId) is { } target && unit.GetPosition().x != target.GetPosition().x && AreFacingEachOther(unit, target);

    /// <summary>Puts a unit at a point in position units, at once. Where a wall is, or no room, its x, its z or both stay as they were.</summary>
    public static void ForceSetPosition(int unitId, int x, int y, int z) => GetUnit(unitId)?.SetPosition(new FVector3(x, y, z), true);

    /// <summary>Turns the unit towards a point in position units.</summary>
    public static void ForceSetFace(int unitId, int faceX, int faceY, int faceZ) => GetUnit(unitId)?.LookTarget(new FVector3(faceX, faceY, faceZ));

    /// <summary>
    /// Puts a hero or a monster at a point in position units, looking along +x for face 1 and else along -x. With resetAI it drops what it is doing.
    /// </summary>
    public static void ForceChangeUnitPos(int unitId, int x, int y, int z, int face, bool resetAI = true)
    {
        if (GetHeroOrMonster(unitId) is not { } actor)
            return;
        if (resetAI && actor.Type == ENTITY_TYPE.Monster)
            actor.Agent?.Action_ResetAction();
        actor.SetRotation(new FVector3(0f, face == 1 ? 90 : 270, 0), true);
        actor.SetPosition(new FVector3(x, y, z), true);
        if (resetAI && actor.Type == ENTITY_TYPE.Hero)
            InterruptActions(actor);
    }

    /// <summary>Puts the attacker on the far side of a target, so many position units away and looking at it. For 0 the target is that of its AI.</summary>
    public static void MoveToTargetBack(int attackerId, int distance, int targetId = 0)
    {
        if (GetActor(attackerId) is not { } attacker || (targetId == 0 ? attacker.Agent?.Target : GetUnit(targetId)) is not { } target)
            return;
        var position = target.GetPosition();
        attacker.SetPosition(position + new FVector3(attacker.GetPosition().x < position.x ? distance : -distance, 0, 0), true);
        attacker.LookTarget(position);
    }

    /// <summary>Keeps a point, in position units, under a tag of the actor. Tags ignore case.</summary>
    public static void SetActorTagPos(int entityId, string? tag, int x, int y, int z) => GetActor(entityId)?.SetTagPos(tag ?? "", new FVector3(x, y, z));

    /// <summary>The point of a tag, in position units: the actor's own position for a tag that was never set, zeros without the actor.</summary>
    public static int[] GetActorTagPos(int entityId, string? tag)
    {
        var position = FVector3.zero;
        GetActor(entityId)?.GetTagPos(tag ?? "", out position);
        return ToCoordinates(position);
    }

    /// <summary>The middle of the unit's room on the ground, in position units.</summary>
    public static int[] GetSceneCenter(int unitId) => GetBlockData(unitId) is { } blocks ? [blocks.GetCenterX(), 0, blocks.GetCenterZ()] : [];

    /// <summary>The least x of the unit's room, in position units; -1 without the unit.</summary>
    public static int GetSceneLeftX(int unitId) => GetBlockData(unitId)?.GetMinX() ?? -1;

    /// <summary>The greatest x of the unit's room, in position units; -1 without the unit.</summary>
    public static int GetSceneRightX(int unitId) => GetBlockData(unitId)?.GetMaxX() ?? -1;

    /// <summary>Least and greatest x, least and greatest z of the room, in position units; zeros without a room.</summary>
    public static int[] GetBattleSceneBlockSize() =>
        CurScene?.BlockData is { } blocks ? [blocks.GetMinX(), blocks.GetMaxX(), blocks.GetMinZ(), blocks.GetMaxZ()] : new int[4];

    /// <summary>Whether a point, in position units, is blocked: by a wall, by what can be broken, or by the end of the room. True without a room.</summary>
    public static bool CheckPosIsInBlock(int x, int y, int z) => CurScene?.BlockData.IsInBlock(new FVector3(x, y, z)) ?? true;

    /// <summary>
    /// Turns a point on the ground that is counted from the room's origin into a position, kept inside the room; in position units. PosY has no
    /// effect.
    /// </summary>
    public static int[] GetScenePosByFixed(int posX, int posY, int posZ) =>
        ToCoordinates(CurScene == null ? FVector3.zero : BattleHelper.CalcFixPosInScene(posX, 0, posZ));

    /// <summary>One of the places that the room's file lists, counted from 0, in position units; zeros for any other.</summary>
    public static int[] GetCustomPosition(int posIndex) =>
        ToCoordinates(CurScene?.Room.SceneData.CustomPositon is { } places && (uint)posIndex < places.Count ? places[posIndex].Position : FVector3.zero);

    /// <summary>Where the first region of a type lies, in position units; nil when the room has none.</summary>
    public static int[]? GetRegionWithTypePos(LevelSceneRegionConfigType type) =>
        CurScene?.GetRegionWithType(type) is { } region ? ToCoordinates(region.GetPosition()) : null;

    /// <summary>The layer of the room in which the unit is; Layer0 without the unit.</summary>
    public static LayerSceneTag GetUnitSceneLayer(int unitId) => GetUnit(unitId)?.GetSceneTag() ?? LayerSceneTag.Layer0;

    /// <summary>The same for heroes only; Layer0 for any other unit.</summary>
    public static LayerSceneTag GetUnitLayer(int unitId) => GetHero(unitId)?.GetSceneTag() ?? LayerSceneTag.Layer0;

    /// <summary>Takes a hero from layer 1 to 2, or from 2 to 1, with or without its summons. Only rooms with layers do it.</summary>
    public static void ChangeUnitSceneLayer(int unitId, bool isCarrySummon)
    {
        if (GetUnitLayer(unitId) is (LayerSceneTag.Layer1 or LayerSceneTag.Layer2) and var layer)
            SetUnitSceneLayer(unitId, layer == LayerSceneTag.Layer1 ? LayerSceneTag.Layer2 : LayerSceneTag.Layer1, isCarrySummon);
    }

    /// <summary>Takes a hero to a layer, with or without its summons. Only rooms with layers do it.</summary>
    public static void SetUnitSceneLayer(int unitId, LayerSceneTag layer, bool isCarrySummon = true)
    {
        if (GetHero(unitId) is { } hero)
            CurScene!.ApplyHeroToSceneLayer(hero, layer, isCarrySummon);
    }

    /// <summary>The same as <see cref="SetUnitSceneLayer"/>; where the game's constants say so, the hero arrives refreshed.</summary>
    public static void TransferHeroSceneLayer(int unitId, LayerSceneTag layer, bool isCarrySummon)
    {
        if (GetHero(unitId) is { } hero && GlobalConfig.isSceneLayerReborn)
            hero.TransferSceneLayerRefresh();
        SetUnitSceneLayer(unitId, layer, isCarrySummon);
    }

    /// <summary>Whether two actors are in layers that see each other; x and y are their entity ids.</summary>
    public static bool IsInSameLayer(int x, int y) =>
        GetActor(x) is { } one && GetActor(y) is { } other
        && (!CurScene!.SenceLayerVisibleActive || BattleHelper.IsInSameLayer(one.GetSceneTag(), other.GetSceneTag()));

    /// <summary>
    /// Takes an ability from a unit, or gives it back. Both are counted: what is taken twice must be given back twice,
    /// and what is given back without a taking spoils the next one.
    /// </summary>
    public static void SetUnitStateAbility(int unitId, UNIT_ABILITY_TYPE abilityType, bool enable) =>
        GetUnit(unitId)?.StateController.SetAbilityEnable(abilityType, enable);

    /// <summary>The same as <see cref="SetUnitStateAbility"/>.</summary>
    public static void ChangeUnitAbility(int unitId, UNIT_ABILITY_TYPE abilityId, bool enable) => SetUnitStateAbility(unitId, abilityId, enable);

    /// <summary>Plays a clip as the first or second idle pose of an actor that stands idle. The type is 1 or 2.</summary>
    public static void ForceUnitEnterIdleWithAni(int unitId, int type, string? aniName)
    {
        if (type is 1 or 2 && !string.IsNullOrEmpty(aniName) && IsUnitInState(unitId, ACTION_STATE.Idle))
            GetActor(unitId)!.AniController?.PlayAnim(type == 1 ? "action_battleIdle1" : "action_battleIdle2", aniName);
    }

    /// <summary>Frees an actor that is held.</summary>
    public static void ForceBeGrabbedRelease(int unitId) => GetActionState<BeGrabbedActionState>(unitId)?.ForceRelease();

    /// <summary>Breaks the skill that an actor is casting, and ends its cooldown.</summary>
    public static void ForceBreakAndReset(int unitId)
    {
        if (GetActor(unitId)?.SkillController is not { m_CurFreeSkill: { } skill } skills)
            return;
        skills.ForceBreak();
        skill.m_ComboSkill?.EndCoolDown(true);
    }

    private static ISceneBlockData? GetBlockData(int unitId) => GetUnit(unitId)?.CurScene?.BlockData;

    private static void InterruptActions(BattleActor actor)
    {
        if (actor.SkillController.IsInFreeSkillLogicFrame())
            actor.SkillController.ForceBreak();
        if (actor.AIEnable)
            actor.Agent?.Action_ResetAction();
    }
}
