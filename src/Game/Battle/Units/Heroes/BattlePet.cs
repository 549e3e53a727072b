using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.View.Huds;

namespace Frameward.Game.Battle.Units.Heroes;

/// <summary>The pet of a hero.</summary>
/// <remarks>The scene updates it together with the hero. Pets do not interact with other units, so pet movement can use floating-point numbers.</remarks>
public sealed partial class BattlePet : BattleActor
{
    private const float StartFollowDistance = 1.4f, FastFollowDistance = 2.5f, FastestFollowDistance = 4, ArrivalDistance = 1, AccelerationMs = 500;

    public BattleHero Master { get; private set; } = null!;
    public BattlePetInfo BattlePetInfo { get; private set; } = null!;

    /// <summary>The timeline of the pet's skill, or null if the pet has no skill. The skill is triggered by scripts.</summary>
    public SkillActionData? SkillActionData { get; private set; }

    /// <summary>Whether the pet is moving towards its master.</summary>
    public bool IsFollow { get; private set; }

    /// <summary>The pet's current speed as a fraction of its full speed. Increases from 0 to 1 while the pet accelerates.</summary>
    public float MoveLerpValue { get; private set; }

    public void Create(BattlePetInfo info, BattleHero hero)
    {
        Master = hero;
        Type = ENTITY_TYPE.Pet;
        Camp = hero.Camp;
        BattlePetInfo = info;
        if (!string.IsNullOrEmpty(info.skillActionJson))
            SkillActionData = BattleHelper.GetSkillActionData(info.skillActionJson);
        UnitData = BattleUnitData.GetPetData(this, info);
        Avatar.Create(UnitData.PetConfig, info.avatarRes, info);
        foreach (var ability in (ReadOnlySpan<UNIT_ABILITY_TYPE>)[UNIT_ABILITY_TYPE.BeGrab, UNIT_ABILITY_TYPE.BeHit,
            UNIT_ABILITY_TYPE.BeTargeted, UNIT_ABILITY_TYPE.Block])
            StateController.SetAbilityEnable(ability, false);
        ForceSetPosition(hero.GetPosition(), false);
        ActionStateController.AddStateCallback(StateCallback);
        OnCreateFinished();
    }

    public override void OnCreateFinished()
    {
        base.OnCreateFinished();
        SetHudVisible(HUD_TYPE.Name, false);
    }

    /// <summary>Places the pet next to its master. Called after the master has been moved to its spawn position.</summary>
    public void InitScenePos()
    {
        ForceSetPosition(Master.GetPosition() + new FVector3(-1f, 0, -1), false);
        SetRotation(Master.GetRotation(), true);
    }

    /// <summary>
    /// Adds the model and effects of the pet's awakened equipment, and puts the pet into the idle state. Called when all heroes have been created.
    /// </summary>
    public void AllHeroCreated()
    {
        CreatAwakenModelAndEffect();
        ActionStateController.EnterState(ACTION_STATE.Idle, [], true);
    }

    /// <summary>Plays the timeline of the pet's skill, unless its master is dead or a timeline is already playing.</summary>
    public void FreeSkill()
    {
        if (Master.IsAlive() && SkillActionData != null && SkillController.Step == SKILL_STEP.None)
            SkillController.PlaySkillAction(SkillActionData);
    }

    public override void AllSkillActionFramesEnd(BattleSkill? skill)
    {
        base.AllSkillActionFramesEnd(skill);
        SkillController.SetSkillStep(SKILL_STEP.None);
    }

    public override bool UpdateLogic(int delta)
    {
        if (!base.UpdateLogic(delta))
            return false;
        if (!SkillController.IsInSkillAction())
            Follow(delta);
        return true;
    }

    /// <summary>Returns the path of an idle or run clip, such as "humanoid/run". Returns an empty string for other animation states.</summary>
    public override string? GetBaseAnimClipName(string aniState) => aniState switch
    {
        "action_idle" => GetRandomClipPath(BattlePetInfo.idleAniNames),
        "action_run" => GetRandomClipPath(BattlePetInfo.runAniNames),
        _ => "",
    };

    /// <summary>Returns the name of the pet's animation file, such as "humanoid" for Animation/humanoid.clips.json.</summary>
    public override string GetBaseAnimClipPath() => BattlePetInfo.aniClipPath ?? "";

    public override void Dispose()
    {
        DisposeAwakenedModel();
        SkillActionData = null;
        ActionStateController.RemoveStateCallback(StateCallback);
        base.Dispose();
    }

    private void Follow(int delta)
    {
        Vec3 position = m_Position.vector3, masterPosition = Master.GetXZPosition().vector3;
        float baseSpeed = Master.Attr.GetMoveSpeed().single, speed = baseSpeed, distance = Vec3.Distance(position, masterPosition);
        if (distance > StartFollowDistance)
            IsFollow = true;
        if (distance > FastFollowDistance)
            speed *= 2;
        if (distance > FastestFollowDistance)
            speed *= 3;
        if (IsFollow)
        {
            if (GetCurActionStateId() != ACTION_STATE.Run)
                EnterRunOrIdleState(ACTION_STATE.Run);
            MoveLerpValue = Math.Clamp(MoveLerpValue + delta / AccelerationMs, 0, 1);
            position += (masterPosition - position).Normalized * (delta / 1000f * speed * MoveLerpValue);
            AniController?.Speed = baseSpeed > 0 ? speed / baseSpeed : 1;
            ForceSetPosition(new FVector3(position), false);
            if (Vec3.Distance(position, masterPosition) < ArrivalDistance)
                IsFollow = false;
        }
        if (!IsFollow && GetCurActionStateId() != ACTION_STATE.Idle)
            EnterRunOrIdleState(ACTION_STATE.Idle);
        LookTarget(Master.GetPosition());
    }

    private void EnterRunOrIdleState(ACTION_STATE state)
    {
        MoveLerpValue = 0;
        AniController?.Speed = 1;
        ActionStateController.EnterState(state, [], true);
    }
}
