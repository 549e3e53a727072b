using System.Text.Json;

namespace Frameward.Presentation.Gallery;

/// <summary>
/// Shows a clip as a row of poses, from its beginning to its end: to judge it without haste. Settings: the figure, its weapon,
/// the clip, how many poses and how far apart, and whether they look left.
/// </summary>
public sealed class PoseSheet : Component
{
    private string _figure = "", _weapon = "", _clip = "";
    private int _poses = 9;
    private float _apart = 1.4f;
    private bool _left;

    public override void Read(JsonElement settings)
    {
        foreach (JsonProperty setting in settings.EnumerateObject())
        {
            switch (setting.Name)
            {
                case "figure":
                    _figure = setting.Value.GetString()!;
                    break;
                case "weapon":
                    _weapon = setting.Value.GetString()!;
                    break;
                case "clip":
                    _clip = setting.Value.GetString()!;
                    break;
                case "poses":
                    _poses = Math.Clamp(setting.Value.GetInt32(), 2, 100);
                    break;
                case "apart":
                    _apart = setting.Value.GetSingle();
                    break;
                case "left":
                    _left = setting.Value.GetBoolean();
                    break;
            }
        }
    }

    protected override void OnStart()
    {
        if (Assets.LoadReference<AnimationClip>(_clip) is not { } clip || Assets.LoadReference<Prefab>(_figure) is not { } figure)
            return;
        for (int i = 0; i < _poses; i++)
        {
            SceneObject o = figure.Instantiate(Object);
            (o.Position, o.EulerAngles) = (new Vec3(i * _apart, 0, 0), new Vec3(0, _left ? 270 : 90, 0));
            if (_weapon != "" && o.Find("Bind_RWeapon") is { } hand)
                Assets.LoadReference<Prefab>(_weapon)?.Instantiate(hand);
            var player = o.Add<AnimationPlayer>();
            player.Clip = clip;
            // A loop shows its beginning where it ends, so the last pose comes just before.
            player.Sample(clip.Length * 0.999f * i / (_poses - 1));
        }
    }
}
