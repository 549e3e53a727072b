using Frameward.Game.Battle.View;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Battle.Scene;

// Shows the region's model or visual effect, and switches it when the region's state changes.
public partial class BattleRegion
{
    private SceneObject? _root;
    private SceneObject? m_Model;

    /// <summary>Whether the model is a pooled effect that must be returned to its pool.</summary>
    private bool _isModelPooled;

    public override void UpdatePositionGraphic(float lerpValue) => _root?.Position = m_Position.vector3;
    public override void UpdateRotationGraphic() => _root?.EulerAngles = m_Rotation.vector3;
    public override void UpdateScaleGraphic() => _root?.Scale = m_Scale.vector3;

    /// <summary>Hides the region if the local player cannot see its scene layer.</summary>
    internal void ApplyLayerVisibility() => _root?.Active = CurScene.IsInVisibleLayer(this);

    private void CreateVisuals(bool canBeModel)
    {
        if (!BattleView.IsShown)
            return;
        _root = new SceneObject($"{Type}_{RegionConfig.id}", CurScene.RegionNode);
        if (RegionConfig.resId is not { Length: > 0 } name)
            return;

        // The name can refer to a model or an effect. Only load a model if it exists.
        if (canBeModel && ResourcesManager.Instance.HasAsset<Prefab>(name, ResourceDefine.MODEL_NPC))
            AttachModel(ResourcesManager.Instance.LoadNPC(name)?.Instantiate(), isEffect: false);
        else
            ChangeEffect(name);
        if (m_Model == null)
            GameLog.LogErrorFormat("load scene region res [{0}] is empty! ", name);
        _root.SetLayer("Model", true);
    }

    /// <summary>Replaces the current model or effect. Does nothing if the name is empty.</summary>
    private void ChangeEffect(string? effect)
    {
        if (_root == null || string.IsNullOrEmpty(effect))
            return;
        ReleaseModel();
        AttachModel(BattleView.Effects.SpawnEffect(effect, true, 0), isEffect: true);
    }

    private void AttachModel(SceneObject? model, bool isEffect)
    {
        (m_Model, _isModelPooled) = (model, isEffect);
        model?.ResetParent(_root, true);
    }

    private void ReleaseModel()
    {
        if (_isModelPooled)
            BattleView.Effects.Release(m_Model);
        else
            m_Model?.Destroy();
        m_Model = null;
    }

    private void DisposeVisuals()
    {
        ReleaseModel();
        _root?.Destroy();
        _root = null;
    }
}
