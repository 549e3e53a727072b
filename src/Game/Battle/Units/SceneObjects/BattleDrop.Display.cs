using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.View;
using Frameward.Game.Battle.View.Huds;
using Frameward.Game.Config;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Battle.Units.SceneObjects;

// Visuals of a drop: model, quality effect, name and pickup effects.
public partial class BattleDrop
{
    private const string PickupEffectName = "EF_Common_ZBDLGS_1";
    private const int PickupEffectDurationMs = 600;
    private const float PickupFlightSeconds = 0.59f;

    private static readonly Vec3 GroundOffset = new(0, 0.1f, 0);

    /// <summary>The parent of the model. Makes one full turn while the drop falls to the ground.</summary>
    private SceneObject? modelRotateObj;
    private SceneObject? effect;
    private DropHud m_DropName = NullDropHud.Instance;

    private static bool FliesToCollectionBox => BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.TowerClimbing_70;
    private static BattleGlobalConfig Global => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    private Vec3 HeroPosition => CurScene.MainActor?.GetPosition().vector3 ?? Vec3.Zero;

    public void PlayFlyEffect()
    {
        if (!FliesToCollectionBox)
            PlayPickupEffect(HeroPosition);
    }

    /// <summary>Plays a pickup effect that flies to the collection box. Does nothing outside levels of type TowerClimbing_70.</summary>
    public void PlayFlayEffectToFixBox()
    {
        if (!FliesToCollectionBox)
            return;
        var box = Global.towerDestructID == 0 ? null : CurScene.GetDestructibleByConfigId(Global.towerDestructID);
        box?.PlayHitAni();
        PlayPickupEffect(box?.GetPosition().vector3 ?? Vec3.Zero);
    }

    /// <summary>Shows an extra effect at the drop's position while the pickup effect flies away. Only drops of certain qualities have one.</summary>
    public void CreateSpecialShowEffect()
    {
        if (Array.Find(Global.itemShowEffects ?? [], show => show.quality == data.quality) is not { effect.Length: > 0 } special)
            return;
        // Do not attach the effect to the drop, because drops that are picked up automatically are removed in the next logic step.
        var effectFly = BattleView.Effects.SpawnEffect(special.effect, Root.Parent, PickupEffectDurationMs, 0);
        effectFly?.WorldPosition = Root.WorldPosition + GroundOffset;
    }

    private void PlayPickupEffect(Vec3 destination)
    {
        if (BattleView.Effects.SpawnEffect(PickupEffectName, null, PickupEffectDurationMs, 0) is { } spark)
        {
            spark.WorldPosition = Root.WorldPosition + Vec3.Up * 0.4f;
            Tweens.Move(spark, destination + Vec3.Up, PickupFlightSeconds, world: true).OnComplete(() => Tweens.Stop(spark));
        }
        CreateSpecialShowEffect();
    }

    private void CreateVisuals()
    {
        if (!BattleView.IsShown)
            return;
        CreateModel();
        CreateQualityEffect();
        CreateNameLabel();
        Root.SetLayer("Model", true);
    }

    private void CreateModel()
    {
        if (ResourcesManager.Instance.LoadGameObject(data.resPath) is not { } template)
            return;
        modelRotateObj = new SceneObject("ModelRotate", new SceneObject("ModelRoot", Root) { Position = data.offset });
        var model = template.Instantiate(modelRotateObj);
        (model.EulerAngles, model.Position, model.Scale) = (data.rotation, data.rotateOffset, data.scale);
    }

    private void CreateQualityEffect()
    {
        if (data.qualityPath == "")
            return;
        effect = BattleView.Effects.SpawnEffect(data.qualityPath, Root, true, 0);
        if (effect != null)
            effect.Position = GroundOffset;
        else
            GameLog.LogError("Effect is null " + data.qualityPath);
    }

    private void CreateNameLabel()
    {
        m_DropName = BattleView.Units.CreateDropHud();
        m_DropName.Create(Root);
        if (data.dropName == "")
        {
            GameLog.Log($"Drop type:{data.type}, id:{data.itemConfigId}");
            return;
        }
        string name = LanguagesConfig.Localize(data.dropName);
        m_DropName.SetDropName(data.num > 1 ? $"{name} ×{data.num}" : name, data.qualityColor);
        m_DropName.SetPosY(data.nameHudY);
    }

    private void DisposeVisuals()
    {
        StopScatterAnimation();
        if (effect?.Get<AnimationPlayer>() is { } clip)
        {
            clip.Stop();
            clip.Seek(0);
        }
        BattleView.Effects.Release(effect);
        m_DropName.Dispose();
        (effect, m_DropName) = (null, NullDropHud.Instance);
    }
}
