using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Presentation.Models;

/// <summary>Shakes a model after a hit.</summary>
internal sealed class BodyShake
{
    private SceneObject? _model;
    private BattleExpressionConfig _config = null!;
    private int _direction, _elapsedMs, _moveCount, _remainingPauseMs;

    // The model's position before the shake moved it, and the position to which the shake moved it. If the model is at another position, a script has moved it.
    private Vec3 _originalPosition, _shakenPosition;

    // The model's current and target offsets from its position before the shake, in world space.
    private Vec3 _offset, _targetOffset;

    public bool IsShaking { get; private set; }

    public void Start(SceneObject? model, BattleExpressionConfig config, int direction)
    {
        Stop(immediate: true);
        if (model == null)
            return;
        (_model, _config, _direction) = (model, config, direction);
        _originalPosition = _shakenPosition = model.Position;
        (_elapsedMs, _moveCount, _remainingPauseMs, IsShaking) = (0, 0, 0, true);
        _targetOffset = GetNextOffset();
    }

    public void Stop(bool immediate)
    {
        (IsShaking, _targetOffset, _remainingPauseMs) = (false, Vec3.Zero, 0);
        if (!immediate)
            return;
        RemoveOffset();
        (_model, _offset) = (null, Vec3.Zero);
    }

    public void Update(int delta)
    {
        if (_model == null)
            return;
        _elapsedMs += delta;
        if (IsShaking && _elapsedMs > _config.duration)
            Stop(immediate: false);
        if (IsShaking && (_elapsedMs <= _config.startDelay || (_remainingPauseMs -= delta) > 0))
            return;

        Vec3 movement = _targetOffset - _offset;
        float maxDistance = _config.speed > 0 ? _config.speed * delta / 1000 : float.PositiveInfinity;
        bool hasArrived = movement.Length <= maxDistance;
        _offset = hasArrived ? _targetOffset : _offset + movement.Normalized * maxDistance;
        RemoveOffset();
        _originalPosition = _model.Position;
        _model.WorldPosition += _offset;
        _shakenPosition = _model.Position;
        if (hasArrived && IsShaking)
            (_targetOffset, _remainingPauseMs) = (GetNextOffset(), _config.stayTime);
        else if (hasArrived)
            Stop(immediate: true);
    }

    /// <summary>Moves the model back, unless a script has moved it since the last update.</summary>
    private void RemoveOffset()
    {
        if (_model?.Position == _shakenPosition)
            _model.Position = _originalPosition;
    }

    private Vec3 GetNextOffset()
    {
        float distance = _moveCount++ % 2 == 0 ? NonDeterministicRandom.Float(_config.rightMinX, _config.rightMaxX)
            : NonDeterministicRandom.Float(_config.leftMinX, _config.leftMaxX);
        var (sin, cos) = Angles.SinCos(_config.angle);
        return new Vec3(distance * cos * _direction, distance * sin, 0);
    }
}
