using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Resources;

namespace Frameward.Presentation.Cameras;

// The layers, background and post-processing of the battle camera.
public sealed partial class BattleCameraControl
{
    /// <summary>The delay before the black background is removed. It prevents the background from flickering between two skills.</summary>
    private const int BlackBackgroundRemovalDelayMs = 33;

    private int _blackBackgroundReferenceCount;
    private SceneObject? _blackScreen;

    /// <summary>The profile that was active before the battle. Used for rooms that do not define one.</summary>
    private PostProcessingProfile? _originalProfile;

    public void SetCameraEnable(bool enable) => MainCamera?.Enabled = enable;

    public void PlayBlackScreenTransition(int ms)
    {
        _blackScreen?.Destroy();
        _blackScreen = ms > 0 ? FadingBlackScreen.Create(ms) : null;
    }

    public void ApplySceneLayerVisible(LayerSceneTag tag) =>
        ApplyPostProcessing(tag == LayerSceneTag.Layer2 ? m_SceneData?.SubPostProcessResPath : m_SceneData?.PostProcessResPath);

    public void ResetLayerMash() => ApplyCullingMask();

    public void ApplySkillActionBlackScreen(bool isApply, bool isSetBgSp, string? resSp)
    {
        if (!isApply)
        {
            if (_blackBackgroundReferenceCount > 0 && --_blackBackgroundReferenceCount == 0)
                BTimerManager.Instance.AddRealTimer(BTimerManager.SKILLACTION_BLACKSCREEN, BlackBackgroundRemovalDelayMs,
                    () => ClearSkillActionBlackScreen(false));
            return;
        }
        BTimerManager.Instance.Destroy(BTimerManager.SKILLACTION_BLACKSCREEN);
        bool isFirst = _blackBackgroundReferenceCount++ == 0;
        MainCamera?.ReplaceBackground = true;
        if (isSetBgSp || isFirst)
            MainCamera?.BackgroundImage = isSetBgSp ? ResourcesManager.Instance.LoadSpriteFullPath(resSp) : null;
        ApplyCullingMask();
    }

    public void ClearSkillActionBlackScreen(bool flag)
    {
        if (flag)
            BTimerManager.Instance.Destroy(BTimerManager.SKILLACTION_BLACKSCREEN);
        _blackBackgroundReferenceCount = 0;
        MainCamera?.ReplaceBackground = false;
        MainCamera?.BackgroundImage = null;
        ApplyCullingMask();
    }

    private void ApplyCullingMask()
    {
        if (MainCamera is { } camera)
            camera.CullingMask = Layers.GetMask("Default", "Model", "AwakeTwoEffect") | (camera.ReplaceBackground ? 0 : Layers.GetMask("Scene"));
    }

    private void ApplyPostProcessing(string? name)
    {
        if (CameraTransform is not { } camera || camera.Get<PostProcessingVolume>() is not { } volume)
            return;
        _originalProfile ??= volume.Profile;
        volume.Profile = ResourcesManager.Instance.LoadProfile(name ?? "") ?? _originalProfile;
        camera.Layer = Layers.GetOrAddIndex(LayerDefine.LAYER_SCENE);
        GameUtil.SetPostProcessLayer(camera.Get<PostProcessing>(), LayerDefine.LAYER_SCENE);
        GameUtil.SetHighPostQuality(GameLuaBridge.PostProcessEnabled(), GameLuaBridge.HighPostEnabled());
    }

    private void RestoreCameraState()
    {
        PlayBlackScreenTransition(0);
        _blackBackgroundReferenceCount = 0;
        if (_camera.Exists())
        {
            SetCameraEnable(true);
            ClearSkillActionBlackScreen(false);
            if (_originalProfile != null)
                _camera.SceneObject.Get<PostProcessingVolume>()?.Profile = _originalProfile;
        }
        _originalProfile = null;
    }

    /// <summary>A black overlay that fades out, even while the battle is paused.</summary>
    private sealed class FadingBlackScreen : Component
    {
        private const int TopSortOrder = 1000;

        private float _durationSeconds, _remainingSeconds;

        public static SceneObject Create(int ms)
        {
            var node = new SceneObject("BlackScreen");
            node.Add<Canvas>().SortOrder = TopSortOrder;
            node.Add<Image>().Color = new Color(0, 0, 0);
            var blackScreen = node.Add<FadingBlackScreen>();
            blackScreen._durationSeconds = blackScreen._remainingSeconds = ms / 1000f;
            return node;
        }

        protected override void OnUpdate()
        {
            _remainingSeconds -= Clock.RealDeltaTime;
            SceneObject.Get<Image>()!.Color = new Color(0, 0, 0).MultiplyAlpha(_remainingSeconds / _durationSeconds * 1.5f);
            if (_remainingSeconds <= 0)
                SceneObject.Destroy();
        }
    }
}
