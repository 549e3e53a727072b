using Frameward.Game.Battle.View;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Battle.Scene;

// What is seen of a region: a model or an effect, which changes with its state.
public partial class BattleRegion
{
    private SceneObject? _root;
    private SceneObject? m_Model;

    /// <summary>The look is an effect, which goes back to its pool.</summary>
    private bool _isEffect;

    public override void UpdatePositionGraphic(float lerpValue) => _root?.Position = m_Position.vector3;
    public override void UpdateRotationGraphic() => _root?.EulerAngles = m_Rotation.vector3;
    public override void UpdateScaleGraphic() => _root?.Scale = m_Scale.vector3;

    private void CreateDisplay(bool mayBeModel)
    {
        if (!BattleView.IsShown)
            return;
        _root = new SceneObject($"{Type}_{RegionConfig.id}", CurScene.RegionNode);
        if (RegionConfig.resId is not { Length: > 0 } name)
            return;

        // Most regions have an effect, and no model of that name.
        if (mayBeModel && ResourcesManager.Instance.Has<Prefab>(name, ResourceDefine.MODEL_NPC))
            Wear(ResourcesManager.Instance.LoadNPC(name)?.Instantiate(), isEffect: false);
        else
            ChangeLook(name);
        if (m_Model == null)
            GameLog.LogErrorFormat("load scene region res [{0}] is empty! ", name);
        _root.SetLayer("Model", true);
    }

    /// <summary>Without a name the look stays.</summary>
    private void ChangeLook(string? effect)
    {
        if (_root == null || string.IsNullOrEmpty(effect))
            return;
        DropLook();
        Wear(BattleView.Effects.SpawnEffect(effect, true, 0), isEffect: true);
    }

    private void Wear(SceneObject? look, bool isEffect)
    {
        (m_Model, _isEffect) = (look, isEffect);
        look?.ResetParent(_root, true);
    }

    private void DropLook()
    {
        if (_isEffect)
            BattleView.Effects.Release(m_Model);
        else
            m_Model?.Destroy();
        m_Model = null;
    }

    private void DisposeDisplay()
    {
        DropLook();
        _root?.Destroy();
        _root = null;
    }
}
