using Frameward.Game.Battle.View;
using Frameward.Game.Shell.Resources;

namespace Frameward.Presentation.Models;

/// <summary>The tints that run on one model. The newest shows; when it ends, the one before is back.</summary>
internal sealed class ShaderEffects(UnitAvatar avatar)
{
    private record struct Running(int Id, ShaderEffectProfile Profile, Color Color, float Life, float Speed, float Age = 0, bool IsPaused = false);

    private readonly List<Running> _running = [];
    private int _lastId;

    // Nearly every call is the flash of one more hit.
    private (string? Name, ShaderEffectProfile? Profile) _last;

    /// <param name="seconds">0: until it is stopped.</param>
    public int Play(string? name, float seconds, float speed)
    {
        if (string.IsNullOrEmpty(name))
            return 0;
        if (name != _last.Name)
            _last = (name, ResourcesManager.Instance.LoadShaderEffect(name));
        if (_last.Profile is not { } profile)
            return 0;
        var color = (name == Showing.Global.commonHitShader ? FlashColor() : null) ?? profile.color.MultiplyAlpha(profile.range);
        _running.Add(new Running(++_lastId, profile, color, seconds > 0 ? seconds * 1000 : float.PositiveInfinity, speed > 0 ? speed : 1));
        return _lastId;
    }

    public void Pause(int id, bool pause)
    {
        if (IndexOf(id) is var index and >= 0)
            _running[index] = _running[index] with { IsPaused = pause };
    }

    public void Stop(int id)
    {
        if (IndexOf(id) is var index and >= 0)
            _running.RemoveAt(index);
    }

    /// <summary>Answers the colour over the model, with its strength as opacity. A tint is seen for a frame however long that takes.</summary>
    public Color Update(int delta)
    {
        for (int i = _running.Count - 1; i >= 0; i--)
            if (_running[i].Age >= _running[i].Life)
                _running.RemoveAt(i);
        var shown = _running is [.., var newest] ? newest.Color.MultiplyAlpha(Strength(newest)) : default;
        foreach (ref var one in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_running))
            if (!one.IsPaused)
                one.Age += delta * one.Speed;
        return shown;
    }

    private static float Strength(in Running one)
    {
        var (fadeIn, fadeOut) = (one.Profile.fadeIn, one.Profile.fadeOut);
        bool pulses = one.Profile.loop && fadeIn + fadeOut > 0;
        float length = pulses ? fadeIn + fadeOut : one.Life, age = pulses ? one.Age % length : one.Age;
        return MathF.Min(fadeIn > 0 ? age / fadeIn : 1, fadeOut > 0 ? (length - age) / fadeOut : 1);
    }

    private Color? FlashColor()
    {
        if (avatar.m_Owner.IsMainActor())
            return Showing.Global.mainActorFlashColor is { } own ? new Color(own.r, own.g, own.b, own.range) : null;
        return Showing.Global.otherActorFlashColor is { } other ? new Color(other.r, other.g, other.b, other.range) : null;
    }

    private int IndexOf(int id)
    {
        for (int i = 0; i < _running.Count; i++)
            if (_running[i].Id == id)
                return i;
        return -1;
    }
}
