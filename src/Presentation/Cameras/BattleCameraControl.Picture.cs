using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Resources;

namespace Frameward.Presentation.Cameras;

// What the camera draws, and how its picture is finished.
public sealed partial class BattleCameraControl
{
    /// <summary>The scene stays away for a step more, so that it does not flicker between two uses in a row.</summary>
    private const int BlackLingers = 33;

    private int _blackUses;
    private SceneObject? _curtain;

    /// <summary>The profile that the camera had before the battle, for rooms without one.</summary>
    private PostProcessingProfile? _usualProfile;

    public void SetCameraEnable(bool enable) => MainCamera?.Enabled = enable;

    public void PlayBlackScreenTransition(int ms)
    {
        _curtain?.Destroy();
        _curtain = ms > 0 ? Curtain.Drop(ms) : null;
    }

    public void ApplySceneLayerVisible(LayerSceneTag tag) =>
        ApplyProfile(tag == LayerSceneTag.Layer2 ? m_SceneData?.SubPostProcessResPath : m_SceneData?.PostProcessResPath);

    public void ResetLayerMash() => ApplyLayers();

    public void ApplySkillActionBlackScreen(bool isApply, bool isSetBgSp, string? resSp)
    {
        if (!isApply)
        {
            if (_blackUses > 0 && --_blackUses == 0)
                BTimerManager.Instance.AddRealTimer(BTimerManager.SKILLACTION_BLACKSCREEN, BlackLingers, () => ClearSkillActionBlackScreen(false));
            return;
        }
        BTimerManager.Instance.Destroy(BTimerManager.SKILLACTION_BLACKSCREEN);
        bool isFirst = _blackUses++ == 0;
        MainCamera?.HidesBackground = true;
        if (isSetBgSp || isFirst)
            MainCamera?.BackgroundImage = isSetBgSp ? ResourcesManager.Instance.LoadSpriteFullPath(resSp) : null;
        ApplyLayers();
    }

    public void ClearSkillActionBlackScreen(bool flag)
    {
        if (flag)
            BTimerManager.Instance.Destroy(BTimerManager.SKILLACTION_BLACKSCREEN);
        _blackUses = 0;
        MainCamera?.HidesBackground = false;
        MainCamera?.BackgroundImage = null;
        ApplyLayers();
    }

    private void ApplyLayers()
    {
        if (MainCamera is { } camera)
            camera.CullingMask = Layers.GetMask("Default", "Model", "AwakeTwoEffect") | (camera.HidesBackground ? 0 : Layers.GetMask("Scene"));
    }

    private void ApplyProfile(string? name)
    {
        if (CameraTransform is not { } camera || camera.Get<PostProcessingVolume>() is not { } area)
            return;
        _usualProfile ??= area.Profile;
        area.Profile = ResourcesManager.Instance.LoadProfile(name ?? "") ?? _usualProfile;
        camera.Layer = Layers.GetIndex(LayerDefine.LAYER_SCENE);
        GameUtil.SetPostProcessLayer(camera.Get<PostProcessing>(), LayerDefine.LAYER_SCENE);
        GameUtil.SetHighPostQuality(GameLuaBridge.PostProcessEnabled(), GameLuaBridge.HighPostEnabled());
    }

    private void RestorePicture()
    {
        PlayBlackScreenTransition(0);
        _blackUses = 0;
        if (_camera.Exists())
        {
            SetCameraEnable(true);
            ClearSkillActionBlackScreen(false);
            if (_usualProfile != null)
                _camera.Object.Get<PostProcessingVolume>()?.Profile = _usualProfile;
        }
        _usualProfile = null;
    }

    /// <summary>Black over everything, which lifts after a third of its time. It goes by the frames: a pause must not leave the player in the dark.</summary>
    private sealed class Curtain : Component
    {
        private const int OverAllViews = 1000;

        private float _length, _left;

        public static SceneObject Drop(int ms)
        {
            var node = new SceneObject("BlackScreen");
            node.Add<Canvas>().SortOrder = OverAllViews;
            node.Add<Image>().Color = new Color(0, 0, 0);
            var curtain = node.Add<Curtain>();
            curtain._length = curtain._left = ms / 1000f;
            return node;
        }

        protected override void OnUpdate()
        {
            _left -= Clock.RealDeltaTime;
            Object.Get<Image>()!.Color = new Color(0, 0, 0).MultiplyAlpha(_left / _length * 1.5f);
            if (_left <= 0)
                Object.Destroy();
        }
    }
}
