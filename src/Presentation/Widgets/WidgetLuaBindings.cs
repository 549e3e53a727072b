/*
 * Hands a fixed list of widget types to the given Lua runtime one at a time, so a further widget
 * is bound here only once it is added to that list.
 */
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Presentation.Widgets;

/// <summary>Makes the widget classes available to Lua scripts.</summary>
public static class WidgetLuaBindings
{
    private static readonly Type[] _widgetTypes =
    [
        typeof(UICircularScrollView), typeof(ExpandCircularScrollView), typeof(ExpandTipsCircularScrollView), typeof(FlipPageCircularScrollView),
        typeof(EventTriggerListener), typeof(LinkTextListener), typeof(GameGraphicRaycaster), typeof(EquipDot), typeof(RadarMap),
        typeof(DropdownExpand), typeof(UIClickEffect), typeof(QualityShared), typeof(UIParticle), typeof(UIParticleScale), typeof(UISkewImage),
        typeof(UISpriteAnimation), typeof(JumpingNumberTextComponent),
    ];

    public static void Bind(LuaRuntime lua)
    {
        foreach (Type type in _widgetTypes)
            lua.Bind(type);
        // Passes an explicit name, "Ui.ScrollRectLoop", which the types in the list do without.
        lua.Bind(typeof(ScrollRectLoop), $"{nameof(Ui)}.{nameof(ScrollRectLoop)}");
    }
}
