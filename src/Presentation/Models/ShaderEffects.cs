using Frameward.Game.Battle.View;
using Frameward.Game.Shell.Resources;

namespace Frameward.Presentation.Models;

/// <summary>Manages the colour effects of a model. Only the newest running effect is visible.</summary>
internal sealed class ShaderEffects(UnitAvatar avatar)
{
    private record struct RunningEffect(int Id, ShaderEffectProfile Profile, Color Color, float DurationMs, float Speed, float ElapsedMs = 0,
        bool IsPaused = false);

    private readonly List<RunningEffect> _runningEffects = [];
    private int _lastId;

    // The most recently used profile. It is cached because almost every call plays the same hit flash.
    private (string? Name, ShaderEffectProfile? Profile) _lastProfile;

    /// <param name="seconds">The duration. If it is 0, the effect continues until it is stopped.</param>
    public int Play(string? name, float seconds, float speed)
    {
        if (string.IsNullOrEmpty(name))
            return 0;
        if (name != _lastProfile.Name)
            _lastProfile = (name, ResourcesManager.Instance.LoadShaderEffect(name));
        if (_lastProfile.Profile is not { } profile)
            return 0;
        var color = (name == BattleUiHelper.Global.commonHitShader ? GetHitFlashColor() : null) ?? profile.color.MultiplyAlpha(profile.range);
        _runningEffects.Add(new RunningEffect(++_lastId, profile, color, seconds > 0 ? seconds * 1000 : float.PositiveInfinity, speed > 0 ? speed : 1));
        return _lastId;
    }

    public void Pause(int id, bool pause)
    {
        if (FindIndex(id) is var index and >= 0)
            _runningEffects[index] = _runningEffects[index] with { IsPaused = pause };
    }

    public void Stop(int id)
    {
        if (FindIndex(id) is var index and >= 0)
            _runningEffects.RemoveAt(index);
    }

    /// <summary>
    /// Returns the tint for the model and then advances all effects, so that even a very short effect is visible for one frame. The alpha of the tint is its
    /// strength.
    /// </summary>
    public Color Update(int delta)
    {
        for (int i = _runningEffects.Count - 1; i >= 0; i--)
            if (_runningEffects[i].ElapsedMs >= _runningEffects[i].DurationMs)
                _runningEffects.RemoveAt(i);
        var shown = _runningEffects is [.., var newest] ? newest.Color.MultiplyAlpha(GetStrength(newest)) : default;
        foreach (ref var one in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_runningEffects))
            if (!one.IsPaused)
                one.ElapsedMs += delta * one.Speed;
        return shown;
    }

    private static float GetStrength(in RunningEffect one)
    {
        var (fadeIn, fadeOut) = (one.Profile.fadeIn, one.Profile.fadeOut);
        bool isPulsing = one.Profile.loop && fadeIn + fadeOut > 0;
        float length = isPulsing ? fadeIn + fadeOut : one.DurationMs, age = isPulsing ? one.ElapsedMs % length : one.ElapsedMs;
        return MathF.Min(fadeIn > 0 ? age / fadeIn : 1, fadeOut > 0 ? (length - age) / fadeOut : 1);
    }

    private Color? GetHitFlashColor()
    {
        if (avatar.m_Owner.IsMainActor())
            return BattleUiHelper.Global.mainActorFlashColor is { } localColor ? new Color(localColor.r, localColor.g, localColor.b, localColor.range) : null;
        return BattleUiHelper.Global.otherActorFlashColor is { } other ? new Color(other.r, other.g, other.b, other.range) : null;
    }

    private int FindIndex(int id)
    {
        for (int i = 0; i < _runningEffects.Count; i++)
            if (_runningEffects[i].Id == id)
                return i;
        return -1;
    }
}
