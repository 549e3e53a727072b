using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.View.Huds;

/// <summary>Manages the HUD elements above a unit. Each element is created on first use.</summary>
public sealed class UnitHudManager(BattleUnit owner)
{
    public readonly BattleUnit m_Owner = owner;
    public readonly Dictionary<HUD_TYPE, UnitHud> HudDic = [];

    /// <summary>The attachment point at the head of the unit's model, if there is one. Determines the height of the HUD elements.</summary>
    public SceneObject? m_FollowTrans;

    /// <summary>The parent of all HUD elements of the unit. Created together with the first element.</summary>
    public SceneObject? HudRoot;

    /// <summary>The maximum height of HUD elements above the ground, in metres. 0 means the default limit.</summary>
    public float m_HudMaxY;

    public ENTITY_TYPE EntityType { get; private set; }

    /// <summary>Whether the HUD elements are shown. Each element can also be hidden individually.</summary>
    public bool IsShow { get; private set; } = true;

    public void Create(ENTITY_TYPE type, SceneObject? follow)
    {
        EntityType = type;
        m_FollowTrans = follow;
    }

    public T? GetHud<T>(HUD_TYPE type) where T : UnitHud
    {
        if (!HudDic.TryGetValue(type, out var hud))
        {
            hud = BattleView.Units.CreateHud(this, type);
            if (hud == null)
                return null;
            HudDic.Add(type, hud);
        }
        return hud as T;
    }

    public void Show(bool show)
    {
        IsShow = show;
        HudRoot?.Active = show;
    }

    public void UpdateGraphic(int delta)
    {
        foreach (var hud in HudDic.Values)
            hud.UpdateGraphic(delta);
    }

    public void Dispose()
    {
        foreach (var hud in HudDic.Values)
            hud.Dispose();
        HudDic.Clear();
        HudRoot?.Destroy();
        m_FollowTrans = HudRoot = null;
    }
}

public enum HUD_TYPE
{
    HP = 0,
    SkillSing = 1,
    SkillCharge = 2,
    SkillSpell = 3,
    WarnCharge = 4,
    /// <summary>An exclamation mark that warns of an attack by the unit.</summary>
    WarnExMark = 5,
    /// <summary>The names of a monster's affixes.</summary>
    Word = 6,
    Name = 7,
    /// <summary>Unused. The element is empty.</summary>
    Title = 8,
    /// <summary>A label above a hero who is standing in a portal.</summary>
    Transform = 9,
    Reconnect = 10,
    /// <summary>Text and a progress bar that battle scripts show for a buff.</summary>
    Buff = 11,
    Bubblet = 12,
    /// <summary>The icons of newly added buffs, which are only shown briefly.</summary>
    BuffIcon = 13,
    /// <summary>A timer that counts seconds up or down.</summary>
    Countdown = 14,
    Tip = 15,
    CircleCountdown = 16,
    /// <summary>A warning with an icon, text and a progress bar, shown by battle scripts.</summary>
    StatusWarn = 17,
    /// <summary>The stack count of a buff that this unit has applied to itself or to another unit.</summary>
    BuffCount = 18,
    TextCountdown = 19,
    Energy = 20,
}
