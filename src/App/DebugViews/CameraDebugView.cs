using System.Globalization;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;

namespace Frameward.App.DebugViews;

/// <summary>Four sliders that move the battle camera, to find the numbers for the global constants.</summary>
public sealed class CameraDebugView : View
{
    /// <summary>The sliders of height and distance count tenths of a metre.</summary>
    private const float Tenths = 10;

    public SceneObject Root = null!;
    public Toggle Toggle = null!;
    public Slider YSlider = null!, ZSlider = null!, RotSlider = null!, FovSlider = null!;
    public Label YNum = null!, ZNum = null!, RotNum = null!, FOVNum = null!;

    protected override void OnInit() => Layer = ViewLayer.OverLay;

    protected override void OnShow()
    {
        var constants = DataManager.GetContainer<BattleGlobalsConfig>().Global;
        (Root, Toggle) = (Trans.Need("Sliders"), Trans.Need<Toggle>("Toggle"));
        (YSlider, YNum) = Begin("YSlider", "YNum", constants.cameraHeight, Tenths);
        (ZSlider, ZNum) = Begin("ZSlider", "ZNum", constants.cameraDistance, Tenths);
        (RotSlider, RotNum) = Begin("RotSlider", "RotNum", constants.cameraAngle, 1);
        (FovSlider, FOVNum) = Begin("FovSlider", "FOVNum", constants.cameraFOV, 1);
    }

    protected override void OnUpdate(int delta)
    {
        Root.Active = Toggle.IsOn;
        if (!Toggle.IsOn)
            return;
        var camera = BattleView.Camera;
        camera.SetHeight(Write(YNum, YSlider.Value / Tenths));
        camera.SetDistance(Write(ZNum, ZSlider.Value / Tenths));
        camera.SetAngle(Write(RotNum, RotSlider.Value));
        camera.SetFOV(Write(FOVNum, FovSlider.Value));
    }

    private (Slider, Label) Begin(string sliderName, string labelName, float value, float steps)
    {
        var (slider, label) = (Root.Need<Slider>(sliderName), Root.Need<Label>(labelName));
        slider.Value = Write(label, value) * steps;
        return (slider, label);
    }

    private static float Write(Label label, float value)
    {
        label.Text = value.ToString(CultureInfo.InvariantCulture);
        return value;
    }
}
