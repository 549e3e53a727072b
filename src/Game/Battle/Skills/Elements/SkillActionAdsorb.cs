using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.SkillFiles.CombatElements;

namespace Frameward.Game.Battle.Skills.Elements;

/// <summary>Creates a vortex that remains active after the timeline element has ended.</summary>
public sealed class SkillActionAdsorb : SkillAction<SkillActionAdsorbData>
{
    public override void StartAction(int frameIndex) => m_Actor.CurScene.CreateAdsorb(m_Actor, m_Actor.SkillController.m_CurFreeSkill, m_Data);
}

/// <summary>
/// The settings of a vortex. Times are in ms, speeds in world units per second. The whole vortex runs faster if the caster's attack or cast speed is higher.
/// </summary>
public sealed class SkillActionAdsorbData(SkillActionAdsorbItem item) : ISkillActionData
{
    public readonly int time = item.Time;
    /// <summary>The start position relative to the caster. Only x is mirrored if the caster faces left.</summary>
    public readonly FVector3 fireOffset = ToFVector3(item.FireOffset);
    public readonly int fireDelay = item.FireDelay;
    public readonly FInt flySpeed = new(item.FlySpeed);
    /// <summary>The maximum distance that the vortex travels before it disappears.</summary>
    public readonly FInt flyMaxDist = new(item.FlyMaxDist);

    // Catching and pulling units

    /// <summary>How long the vortex keeps catching new units after it is created.</summary>
    public readonly int captureTime = item.CaptureTime;
    public readonly FInt adsorbRange = new(item.AdsorbRange);
    public readonly FInt adsorbSpeed = new(item.AdsorbSpeed);
    public readonly FInt gatherRange = new(item.GatherRange);

    // The ids of the battle effects applied to caught units
    public readonly int startEffectId = item.StartEffectId; // when a unit is caught
    public readonly int preludeEffectIdId = item.PreludeEffectId; // repeatedly, before the field starts to move
    public readonly int preludeInterval = (int)item.PreludeInterval; // in ms
    public readonly int refrainEffectId = item.RefrainEffectId; // repeatedly, while the field moves
    public readonly int refrainInterval = (int)item.RefrainInterval; // in ms
    public readonly int endEffectId = item.EndEffectId; // when the field ends without being interrupted

    // Display
    public readonly string? prefabName = item.PrefabName;
    /// <summary>The visual effect shown when the vortex ends without being interrupted.</summary>
    public readonly string? endEffect = item.EndEffectName;
    /// <summary>Whether an icon appears above each unit when it is caught.</summary>
    public readonly bool isShowTip = item.isShowTip;
}
