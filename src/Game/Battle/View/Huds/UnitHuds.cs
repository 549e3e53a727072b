namespace Frameward.Game.Battle.View.Huds;

public abstract class UnitHpHud(SceneObject node) : UnitHud(node)
{
    /// <summary>Whether the bar is shown only after the HP has changed, and hidden again after a while.</summary>
    public bool m_IsAutoHide;

    /// <summary>Whether a battle script has hidden the bar. It then stays hidden, even if the unit's HP change.</summary>
    public bool IsHiddenByScript;

    public override void SetActive(bool active) => base.SetActive(active && !IsHiddenByScript);

    /// <summary>Sets the colour: 0 for hostile units, 1 for the local player's hero, 2 for friendly units.</summary>
    public abstract void SetColor(int color);
}

/// <summary>Shows the cast progress of a skill. PlayEff plays an effect on the unit when the bar is full.</summary>
public abstract class UnitSkillSingHud(SceneObject node) : UnitHud(node)
{
    public abstract void PlayEff(string? effect);
}

/// <summary>Shows the charge progress of a skill. PlayEff plays an effect on the unit when the bar is full.</summary>
public abstract class UnitSkillChargeHud(SceneObject node) : UnitHud(node)
{
    public abstract void PlayEff(string? effect);
}

public abstract class UnitWarnChargeHud(SceneObject node) : UnitHud(node);

public abstract class UnitWarnMarkHud(SceneObject node) : UnitHud(node);

public abstract class UnitWordHud(SceneObject node) : UnitHud(node)
{
    /// <summary>Sets the names of the monster's affixes.</summary>
    public abstract void SetWords(IReadOnlyList<string> names);
}

public abstract class UnitNameHud(SceneObject node) : UnitHud(node)
{
    public abstract void SetText(string? text);
    public abstract void SetColor(float r, float g, float b, float a);
}

public abstract class UnitBuffHud(SceneObject node) : UnitHud(node)
{
    public abstract void SetText(string? text);

    /// <summary>
    /// Sets whether the bar's value changes automatically, at a rate of <paramref name="step"/> per second. The value increases if
    /// <paramref name="changeDirection"/> is 1, otherwise it decreases.
    /// </summary>
    public abstract void SetAutoHandle(bool isAuto, int step, int changeDirection);
}

public abstract class UnitBubbletHud(SceneObject node) : UnitHud(node)
{
    public abstract void ShowBubblet(int id);
}

public abstract class UnitBuffIconHud(SceneObject node) : UnitHud(node)
{
    /// <summary>Briefly shows the icon of a new buff. If isIconShowOne is true, an icon that is already visible is not shown again.</summary>
    public abstract void AddBuff(string? res, bool isIconShowOne);
}

public abstract class UnitBuffCountHud(SceneObject node) : UnitHud(node)
{
    public abstract void SetIcon(string? icon);
}

public abstract class UnitCountdownHud(SceneObject node) : UnitHud(node)
{
    /// <summary>Shows a timer for the given time in ms. It counts down if back is true, and up otherwise. resName is the font of the digits.</summary>
    public abstract void SetTime(bool back, int time, string? resName);
}

public abstract class UnitTextCountdownHud(SceneObject node) : UnitHud(node)
{
    public abstract void SetTime(int time);
}

public abstract class UnitCircleCountdownHud(SceneObject node) : UnitHud(node)
{
    public abstract void SetIcon(string? icon);
}

public abstract class UnitTipHud(SceneObject node) : UnitHud(node)
{
    public abstract void ShowImage(string? name, int ms);
    public abstract void ShowText(string? text, int ms);
}

public abstract class UnitStatusWarnHud(SceneObject node) : UnitHud(node)
{
    public abstract void SetRunType(StatusWarnHudType type, int direction);
    public abstract void SetTip(string? tip);
    /// <summary>Replaces the visual effect that is shown on the unit itself, not on the bar.</summary>
    public abstract void SetEffect(string? effect);
    public abstract void SetIcon(string? icon);
    public abstract void SetEffectActive(bool active);
    public abstract void DestroyEffect();
}

public abstract class UnitEneryHud(SceneObject node) : UnitHud(node);

/// <summary>Determines how the status warning bar above a unit changes: continuously over time (Time), or only when its value is set (Custom).</summary>
public enum StatusWarnHudType
{
    Time = 0,
    Custom = 1,
}
