using System.Text.Json;

namespace Frameward.Presentation.Gallery;

/// <summary>Shows an animation as a row of models in successive poses.</summary>
public sealed class PoseSheet : Component
{
    private string _modelPath = "", _weaponPath = "", _clipPath = "";
    private int _poseCount = 9;
    private float _spacing = 1.4f;
    private bool _facesLeft;

    public override void Read(JsonElement settings)
    {
        foreach (JsonProperty setting in settings.EnumerateObject())
        {
            switch (setting.Name)
            {
                case "figure":
                    _modelPath = setting.Value.GetString()!;
                    break;
                case "weapon":
                    _weaponPath = setting.Value.GetString()!;
                    break;
                case "clip":
                    _clipPath = setting.Value.GetString()!;
                    break;
                case "poses":
                    _poseCount = Math.Clamp(setting.Value.GetInt32(), 2, 100);
                    break;
                case "apart":
                    _spacing = setting.Value.GetSingle();
                    break;
                case "left":
                    _facesLeft = setting.Value.GetBoolean();
                    break;
            }
        }
    }

    protected override void OnStart()
    {
        if (Assets.LoadReferencedAsset<AnimationClip>(_clipPath) is not { } clip || Assets.LoadReferencedAsset<Prefab>(_modelPath) is not { } prefab)
            return;
        for (int i = 0; i < _poseCount; i++)
        {
            SceneObject model = prefab.Instantiate(SceneObject);
            (model.Position, model.EulerAngles) = (new Vec3(i * _spacing, 0, 0), new Vec3(0, _facesLeft ? 270 : 90, 0));
            if (_weaponPath != "" && model.Find("Bind_RWeapon") is { } hand)
                Assets.LoadReferencedAsset<Prefab>(_weaponPath)?.Instantiate(hand);
            var player = model.Add<AnimationPlayer>();
            player.Clip = clip;
            // In a looping animation the last pose equals the first, so the last sample is taken slightly earlier.
            player.Seek(clip.Length * 0.999f * i / (_poseCount - 1));
        }
    }
}
