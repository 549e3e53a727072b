using Frameward.Game.Battle.View;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Buffs;

// The visual effects of marks. Nothing in this file affects the simulation.
public sealed partial class MarkControl
{
    private readonly Dictionary<int, SceneObject> _markLoopEffects = [];

    private void PlayMarkLoopEffect(int markId, string? effect, string? binding)
    {
        if (markId != 0 && !_markLoopEffects.ContainsKey(markId) && PlayMarkEffect(effect, binding, true) is { } instance)
            _markLoopEffects[markId] = instance;
    }

    private void PlayMarkEndEffect(SignConfig? sign) => PlayMarkEffect(sign?.endSign, sign?.endSignBinding, false);

    /// <summary>
    /// Plays an effect at an attachment point of the model. Does nothing and returns null if the model does not have this point, or if the actor is dead.
    /// </summary>
    private SceneObject? PlayMarkEffect(string? name, string? binding, bool controlLife)
    {
        if (string.IsNullOrEmpty(binding) || m_Actor.IsDead() || EffectDot.GetDotTrans(m_Actor.Avatar.m_ModelObj, binding) == null)
            return null;
        var effect = UnitVisualEffects.Spawn(m_Actor, name, controlLife, false);
        if (effect != null)
            UnitVisualEffects.Attach(effect, m_Actor, binding);
        return effect;
    }

    private void RemoveMarkLoopEffect(int markId)
    {
        if (_markLoopEffects.Remove(markId, out var effect))
            UnitVisualEffects.Release(ref effect);
    }

    private void RemoveAllLoopEffects()
    {
        foreach (var (markId, _) in _markLoopEffects)
            RemoveMarkLoopEffect(markId);
    }
}
