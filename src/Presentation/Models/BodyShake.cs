using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Presentation.Models;

/// <summary>Throws a model to and fro under a blow, and leads it back to where it stood.</summary>
internal sealed class BodyShake
{
    private SceneObject? _model;
    private BattleExpressionConfig _config = null!;
    private int _direction, _age, _moves, _stay;
    private Vec3 _home;

    // From its home, in the axes of the world: a blow comes from the side of the picture, however the unit is turned.
    private Vec3 _offset, _goal;

    public bool IsShaking { get; private set; }

    public void Start(SceneObject? model, BattleExpressionConfig config, int direction)
    {
        Stop(immediate: true);
        if (model == null)
            return;
        (_model, _config, _direction, _home) = (model, config, direction, model.Position);
        (_age, _moves, _stay, IsShaking) = (0, 0, 0, true);
        _goal = NextGoal();
    }

    public void Stop(bool immediate)
    {
        (IsShaking, _goal, _stay) = (false, Vec3.Zero, 0);
        if (!immediate)
            return;
        _model?.Position = _home;
        (_model, _offset) = (null, Vec3.Zero);
    }

    public void Update(int delta)
    {
        if (_model == null)
            return;
        _age += delta;
        if (IsShaking && _age > _config.duration)
            Stop(immediate: false);
        if (IsShaking && (_age <= _config.startDelay || (_stay -= delta) > 0))
            return;

        Vec3 way = _goal - _offset;
        float reach = _config.speed > 0 ? _config.speed * delta / 1000 : float.PositiveInfinity;
        bool arrives = way.Length <= reach;
        _offset = arrives ? _goal : _offset + way.Normalized * reach;
        _model.Position = _home;
        _model.WorldPosition += _offset;
        if (arrives && IsShaking)
            (_goal, _stay) = (NextGoal(), _config.stayTime);
        else if (arrives)
            Stop(immediate: true);
    }

    private Vec3 NextGoal()
    {
        float aside = _moves++ % 2 == 0 ? RandomSource.Float(_config.rightMinX, _config.rightMaxX) : RandomSource.Float(_config.leftMinX, _config.leftMaxX);
        var (sin, cos) = Angles.SinCos(_config.angle);
        return new Vec3(aside * cos * _direction, aside * sin, 0);
    }
}
