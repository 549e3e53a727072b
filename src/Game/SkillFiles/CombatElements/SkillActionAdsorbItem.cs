using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Sends out a field that flies ahead, draws enemies in and hits them. Times in ms, distances in world units, speeds a second.</summary>
public sealed class SkillActionAdsorbItem() : ISkillActionElement(SkillActionElementType.Adsorb, "Adsorb")
{
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? PrefabName; // effect that flies with the field
    [Milliseconds] public int Time; // life of the field
    public AttachPoint FirePoint; // not used
    [Metres] public float[] FireOffset = [0, 0, 0]; // start, seen from the caster
    [Metres] public float FlySpeed;
    public float FlyAcc; // not used
    [Metres] public float FlyMaxDist; // the field ends at this distance from its start
    [Milliseconds] public int FireDelay; // it stands still for so long
    [Milliseconds] public int CaptureTime; // it catches new victims for so long; 0 = never
    [Metres] public float AdsorbRange; // reach for victims
    [Metres] public float GatherRange; // nearer victims are not drawn
    [Metres] public float AdsorbSpeed;
    [RefersTo(typeof(BattleEffectConfig))] public int StartEffectId; // BattleEffectConfig for each victim caught, as the three below; 0 = none
    [RefersTo(typeof(BattleEffectConfig))] public int PreludeEffectId; // every PreludeInterval while the field stands
    [Milliseconds] public float PreludeInterval;
    [RefersTo(typeof(BattleEffectConfig))] public int RefrainEffectId; // every RefrainInterval while it flies
    [Milliseconds] public float RefrainInterval;
    [RefersTo(typeof(BattleEffectConfig))] public int EndEffectId;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? EndEffectName; // effect shown where the field ends
    public bool isShowTip = true; // an icon rises over each victim
}
