/*
 * Loads a model and a clip named in the settings and places copies of the model side by side, each
 * stopped at a later moment of the clip. Read must run before OnStart, which builds the row once
 * from the fields that Read fills. If the clip or the model can't be loaded, nothing is shown.
 */
namespace Frameward.Presentation.Gallery;

/// <summary>Shows an animation as a row of models in successive poses.</summary>
public sealed class PoseSheet : Component
{
    private string _modelPath = "", _weaponPath = "", _clipPath = "";
    private int _poseCount = 9;
    private float _spacing = 1.4f;
    private bool _facesLeft;

    public override void Read(JsonObjectReader settings)
    {
        (_modelPath, _weaponPath, _clipPath) = (settings.GetString("figure"), settings.GetString("weapon"), settings.GetString("clip"));
        // At least 2 poses are needed, since the sampling time is divided by the count minus one.
        _poseCount = Math.Clamp(settings.GetInt("poses", _poseCount), 2, 100);
        (_spacing, _facesLeft) = (settings.GetFloat("apart", _spacing), settings.GetBool("left"));
    }

    protected override void OnStart()
    {
        if (Assets.LoadReferencedAsset<AnimationClip>(_clipPath) is not { } clip || Assets.LoadReferencedAsset<Prefab>(_modelPath) is not { } prefab)
            return;
        for (int i = 0; i < _poseCount; i++)
        {
            SceneObject model = prefab.Instantiate(SceneObject);
            (model.Position, model.EulerAngles) = (new Vec3(i * _spacing, 0, 0), new Vec3(0, _facesLeft ? 270 : 90, 0));
            // The weapon is optional: without a path, a hand node or a loadable prefab, the model
            // stands unarmed.
            if (_weaponPath != "" && model.Find("Bind_RWeapon") is { } hand)
                Assets.LoadReferencedAsset<Prefab>(_weaponPath)?.Instantiate(hand);
            var player = model.Add<AnimationPlayer>();
            // The clip must be set before seeking. With 9 poses of a 2 s clip, the models stand at
            // 0, about 0.25 s and so on up to 1.998 s.
            player.Clip = clip;
            // In a looping animation the last pose equals the first, so the last sample is taken slightly earlier.
            player.Seek(clip.Length * 0.999f * i / (_poseCount - 1));
        }
    }
}
