using System.Globalization;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;

namespace Frameward.App.DebugViews;

/// <summary>Shows sliders for tuning the camera's height, distance, angle and field of view.</summary>
public sealed class CameraDebugView : View
{
    /// <summary>The number of slider steps per metre, for height and distance.</summary>
    private const float SliderStepsPerMetre = 10;

    public SceneObject Root = null!;
    public Toggle Toggle = null!;
    public Slider YSlider = null!, ZSlider = null!, RotSlider = null!, FovSlider = null!;
    public Label YNum = null!, ZNum = null!, RotNum = null!, FOVNum = null!;

    protected override void OnInit() => Layer = ViewLayer.OverLay;

    protected override void OnShow()
    {
        var constants = DataManager.GetContainer<BattleGlobalsConfig>().Global;
        (Root, Toggle) = (Trans.GetRequired("Sliders"), Trans.GetRequired<Toggle>("Toggle"));
        (YSlider, YNum) = SetUpSlider("YSlider", "YNum", constants.cameraHeight, SliderStepsPerMetre);
        (ZSlider, ZNum) = SetUpSlider("ZSlider", "ZNum", constants.cameraDistance, SliderStepsPerMetre);
        (RotSlider, RotNum) = SetUpSlider("RotSlider", "RotNum", constants.cameraAngle, 1);
        (FovSlider, FOVNum) = SetUpSlider("FovSlider", "FOVNum", constants.cameraFOV, 1);
    }

    protected override void OnUpdate(int delta)
    {
        Root.Active = Toggle.IsOn;
        if (!Toggle.IsOn)
            return;
        var camera = BattleView.Camera;
        camera.SetHeight(ShowAndReturnValue(YNum, YSlider.Value / SliderStepsPerMetre));
        camera.SetDistance(ShowAndReturnValue(ZNum, ZSlider.Value / SliderStepsPerMetre));
        camera.SetAngle(ShowAndReturnValue(RotNum, RotSlider.Value));
        camera.SetFOV(ShowAndReturnValue(FOVNum, FovSlider.Value));
    }

    private (Slider, Label) SetUpSlider(string sliderName, string labelName, float value, float stepsPerUnit)
    {
        var (slider, label) = (Root.GetRequired<Slider>(sliderName), Root.GetRequired<Label>(labelName));
        slider.Value = ShowAndReturnValue(label, value) * stepsPerUnit;
        return (slider, label);
    }

    private static float ShowAndReturnValue(Label label, float value)
    {
        label.Text = value.ToString(CultureInfo.InvariantCulture);
        return value;
    }
}
