/*
 * Keeps the running camera shakes in one list and turns the one with the highest priority into an
 * offset and a rotation. Add filters and inserts a shake, Update ages the list and writes Offset
 * and Rotation, and the camera code reads those two afterwards. A shake is either an animation
 * clip, sampled through a CameraAnimationPlayer, or a row of generated keys that are interpolated.
 * CameraAnimationPlayer can also run a clip by itself through Play and Update, with its own clock;
 * the shake player uses only its Sample and Clear and supplies the time from the shake's age.
 */
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;

namespace Frameward.Presentation.Cameras;

/// <summary>Plays the camera shake with the highest priority. A new shake replaces an existing one with the same priority.</summary>
internal sealed class CameraShakePlayer
{
    private sealed class Shake(BattleCameraShakeData data, float length)
    {
        public readonly BattleCameraShakeData Data = data;
        public readonly float Length = length;
        public Vec3[] Keys = [];
        public AnimationClip? Clip;
        public float Age;
        public bool IsPaused;
    }

    /// <summary>Sorted by ascending priority.</summary>
    private readonly List<Shake> _shakes = [];

    private readonly CameraAnimationPlayer _clipSampler = new();

    public Vec3 Offset { get; private set; }
    public Vec3 Rotation { get; private set; }

    /// <summary>
    /// Applies one of two player settings, depending on whether the shake comes from the local hero
    /// or a unit whose root master is that hero. A shake without an actor counts as foreign.
    /// </summary>
    public void Add(BattleCameraShakeData data)
    {
        bool isLocal = data.Actor != null && (data.Actor.GetRootMaster() ?? data.Actor) == BattleUiHelper.Scene?.MainActor;
        if (!(isLocal ? BattleQualitySetting.IsShowSelfCameraShake : BattleQualitySetting.IsShowOtherCameraShake))
            return;
        int index = 0;
        while (index < _shakes.Count && _shakes[index].Data.Priority < data.Priority)
            index++;
        // The index now points at the first shake whose priority is not lower. With priorities 1,
        // 3, 5, a new 3 replaces the one at index 1, while a new 4 goes in at index 2. So no two
        // shakes share a priority.
        if (index < _shakes.Count && _shakes[index].Data.Priority == data.Priority)
            _shakes.RemoveAt(index);
        _shakes.Insert(index, CreateShake(data));
    }

    /// <summary>
    /// Shakes of different priorities can share a key, so the whole list is searched. Offset and
    /// Rotation keep their values until the next Update.
    /// </summary>
    public void Remove(string key)
    {
        for (int i = _shakes.Count - 1; i >= 0; i--)
            if (_shakes[i].Data.Key == key)
                _shakes.RemoveAt(i);
    }

    public void Pause(string key, bool isPaused)
    {
        foreach (var shake in _shakes)
            if (shake.Data.Key == key)
                shake.IsPaused = isPaused;
    }

    /// <summary>
    /// Lower shakes age too while a higher one hides them, so they may end unseen. A paused shake
    /// keeps its age and still shows if it is on top. A top shake with neither clip nor keys gives
    /// zero, not the shake below it.
    /// </summary>
    public void Update(float seconds)
    {
        for (int i = _shakes.Count - 1; i >= 0; i--)
            if (!_shakes[i].IsPaused && (_shakes[i].Age += seconds) >= _shakes[i].Length)
                _shakes.RemoveAt(i);
        (Offset, Rotation) = _shakes switch
        {
            [.., { Clip: { } clip } shake] => _clipSampler.Sample(clip, shake.Age),
            [.., { Keys.Length: > 0, Length: > 0 } shake] => (Interpolate(shake.Keys, shake.Age / shake.Length), Vec3.Zero),
            _ => (Vec3.Zero, Vec3.Zero),
        };
    }

    public void Clear()
    {
        _shakes.Clear();
        _clipSampler.Clear();
        Offset = Rotation = Vec3.Zero;
    }

    private static Shake CreateShake(BattleCameraShakeData data)
    {
        if (data.Type == ShakeType.SHAKE_CLIP)
        {
            // A clip that fails to load gives length 0, so the next Update removes the shake
            // unless it is paused.
            var clip = ResourcesManager.Instance.LoadBattleCameraAnimation(data.Clip ?? "");
            return new Shake(data, clip?.Length ?? 0) { Clip = clip };
        }
        var strength = new Vec3(data.Strength.X, data.Strength.Y, 0);
        return new Shake(data, data.Duration) { Keys = GameUtil.CaculateShakeKeys(data.Duration, strength, data.Frequency, data.Randomness, data.FadeOut) };
    }

    /// <summary>Returns the interpolated shake offset at a progress from 0 to 1. The offset starts at zero and passes through each key in turn.</summary>
    private static Vec3 Interpolate(Vec3[] keys, float progress)
    {
        // With 4 keys and progress 0.6, the scaled position is 2.4: next is 2, and the result lies
        // 0.4 of the way from keys[1] to keys[2]. The minimum keeps progress 1 on the last key.
        int next = Math.Min((int)(progress * keys.Length), keys.Length - 1);
        Vec3 from = next == 0 ? Vec3.Zero : keys[next - 1];
        return from + (keys[next] - from) * (progress * keys.Length - next);
    }
}

/// <summary>Plays camera animations on an empty object. The camera adds the position and rotation of this object to its own.</summary>
internal sealed class CameraAnimationPlayer
{
    private AnimationPlayer? _animationPlayer;
    private AnimationClip? _clip;
    private bool _playsOnce;
    private float _elapsedSeconds;

    public Vec3 Offset { get; private set; }
    public Vec3 Rotation { get; private set; }

    public void Play(AnimationClip clip, bool once) => (_clip, _playsOnce, _elapsedSeconds) = (clip, once, 0);

    public void Update(float seconds)
    {
        if (_clip == null)
            return;
        _elapsedSeconds += seconds;
        // The length is tested first because the modulo below needs a positive one. A looping clip
        // of 2 s is sampled at 0.5 s after 4.5 s.
        if (_clip.Length <= 0 || _playsOnce && _elapsedSeconds >= _clip.Length)
            Clear();
        else
            (Offset, Rotation) = Sample(_clip, _elapsedSeconds % _clip.Length);
    }

    public (Vec3 Offset, Vec3 Tilt) Sample(AnimationClip clip, float time)
    {
        if (!_animationPlayer.Exists())
            _animationPlayer = new SceneObject("CameraClip").Add<AnimationPlayer>();
        if (_animationPlayer.Clip != clip)
        {
            // Without the reset, a position or rotation that the new clip does not animate would
            // remain from the previous clip.
            _animationPlayer.SceneObject.ResetTransform();
            _animationPlayer.Clip = clip;
        }
        _animationPlayer.Seek(time);
        return (_animationPlayer.SceneObject.Position, _animationPlayer.SceneObject.EulerAngles);
    }

    public void Clear()
    {
        _animationPlayer?.SceneObject.Destroy();
        (_animationPlayer, _clip, Offset, Rotation) = (null, null, Vec3.Zero, Vec3.Zero);
    }
}
