using System.Text.Json;

namespace Frameward.Presentation.Stroll;

/// <summary>Gives a figure its clips and its weapon, by the names that scene files write. Units of a battle get theirs from the tables.</summary>
public sealed class StageFigure : Component
{
    static readonly (string State, string Clip)[] Clips =
    [
        ("action_idle", "idle"), ("action_walk", "run"), ("action_run", "run"), ("action_hurt", "hurt"),
        ("action_fall", "fall"), ("action_lying", "lie"), ("action_attack", "attack1"),
    ];

    Animator _animator = null!;

    public override void Read(JsonElement settings)
    {
        if (settings.TryGetProperty("clips", out JsonElement clips)) TakeClips(clips.GetString()!);
        if (settings.TryGetProperty("weapon", out JsonElement weapon)) TakeWeapon(weapon.GetString()!);
    }

    /// <summary>Goes into a state unless it is in it already.</summary>
    public void Show(string state, float fade = 0.15f)
    {
        if (_animator.State != state) _animator.FadeTo(state, fade);
    }

    public float Pace { set => _animator.Speed = value; }

    public void TakeClips(string folder)
    {
        _animator = Object.GetOrAdd<Animator>();
        if (_animator.States?.Override() is not { } states) return;
        var pairs = new List<ClipPair>();
        states.GetPairs(pairs);
        for (int i = 0; i < pairs.Count; i++)
        {
            string? clip = Clips.FirstOrDefault(c => c.State == pairs[i].Placeholder.Name).Clip;
            if (clip != null) pairs[i] = pairs[i] with { Replacement = Assets.Built<Clip>($"{folder}/{clip}") };
        }
        states.Apply(pairs);
        _animator.States = states;
    }

    void TakeWeapon(string model)
    {
        if (Object.Find("Bind_RWeapon") is { } hand) Assets.Built<Template>(model)?.Make(hand);
    }
}
