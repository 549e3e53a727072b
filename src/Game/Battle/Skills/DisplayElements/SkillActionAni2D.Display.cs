using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles.DisplayElements;

namespace Frameward.Game.Battle.Skills.DisplayElements;

/// <summary>Plays a 2D animation in the UI, such as the one for an awakening skill.</summary>
public sealed class SkillActionAni2D : SkillAction<SkillActionAni2DData>, IFullScreenEffect
{
    private SceneObject? aniPrefabObj;
    private BattleScene? m_battleScene;

    public int SkillHashCode { get; private set; }

    public override void StartAction(int frameIndex)
    {
        if (!BattleView.IsShown)
            return;
        EndFullScreenEffect();
        if (!FullScreenEffects.TryBeginFullScreenEffect(m_Actor, out int skillHash))
            return;
        SkillHashCode = skillHash;
        aniPrefabObj = ResourcesManager.Instance.LoadGameObject("Models2D/" + m_Data.aniPrefabPath)?.Instantiate(null);
        if (aniPrefabObj == null)
            return;
        FullScreenEffects.AttachToUi(aniPrefabObj, m_Data.pos, m_Data.rotate, m_Data.scale, m_Data.isMirror && m_Actor.GetFaceDirection() < 1);
        aniPrefabObj.Get<Animator>()?.Speed = m_Data.speed;
        aniPrefabObj.Get<AnimationPlayer>()?.Speed = m_Data.speed;
        if (m_Actor is not BattleHero)
            return;
        m_battleScene = m_Actor.CurScene;
        m_battleScene.FreeingPainting.Add(this);
    }

    // Removes the animation when the element ends or is interrupted, even if the element's layer is disabled.
    public override void ResetState() => EndFullScreenEffect();

    public override void Clear() => EndFullScreenEffect();

    public void EndFullScreenEffect()
    {
        m_battleScene?.FreeingPainting.Remove(this);
        aniPrefabObj?.DestroyNow();
        (m_battleScene, aniPrefabObj) = (null, null);
    }
}

public sealed class SkillActionAni2DData(SkillActionAnimation2DItem item) : ISkillActionData
{
    public readonly string? aniPrefabPath = item.res;
    public readonly float speed = item.speed;
    public readonly bool isMirror = item.isMirror;
    public readonly Vec3 pos = new(item.pos[0], item.pos[1], 0);
    public readonly Vec3 rotate = TimelineElementEffect.ToVec3(item.rotate);
    public readonly Vec3 scale = new(item.scale[0], item.scale[1], 0);

    internal override void CollectPreloads(in PreloadCollector list)
    {
        if (list.AreFullScreenEffectsShown)
            list.Add(PRELOAD_RES_TYPE.Model, aniPrefabPath, "Models2D/");
    }
}
