using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>
/// Creates a moving field that pulls enemies towards it and hits them. Times are in ms, distances in metres, and speeds in metres per second.
/// </summary>
public sealed class SkillActionAdsorbItem() : ISkillActionElement(SkillActionElementType.Adsorb, "Adsorb")
{
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? PrefabName; // effect that moves with the field
    [Milliseconds] public int Time; // lifetime of the field
    public AttachPoint FirePoint; // not used
    [Metres] public float[] FireOffset = [0, 0, 0]; // start position relative to the caster
    [Metres] public float FlySpeed;
    public float FlyAcc; // not used
    [Metres] public float FlyMaxDist; // distance from the start at which the field ends
    [Milliseconds] public int FireDelay; // time before the field starts to move
    [Milliseconds] public int CaptureTime; // time during which the field catches new targets; 0 = catches none
    [Metres] public float AdsorbRange; // distance within which targets are caught
    [Metres] public float GatherRange; // targets closer than this are not pulled
    [Metres] public float AdsorbSpeed;
    [RefersTo(typeof(BattleEffectConfig))] public int StartEffectId; // hit on each new target (BattleEffectConfig id); 0 = none
    [RefersTo(typeof(BattleEffectConfig))] public int PreludeEffectId; // applied every PreludeInterval before the field moves
    [Milliseconds] public float PreludeInterval;
    [RefersTo(typeof(BattleEffectConfig))] public int RefrainEffectId; // applied every RefrainInterval while the field moves
    [Milliseconds] public float RefrainInterval;
    [RefersTo(typeof(BattleEffectConfig))] public int EndEffectId; // applied when the field ends
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? EndEffectName; // effect at the end position of the field
    public bool isShowTip = true; // shows an icon above each target
}
