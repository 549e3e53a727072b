using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;

namespace Frameward.Presentation;

/// <summary>Connects the presentation layer to the battle simulation.</summary>
public static class BattlePresentation
{
    public static void Install(IBattleDebugViews? debugViews = null)
    {
        BattleUIManager.Instance.DebugViews = debugViews;
        var ornament = new BattleUIOrnament();
        BattleView.Install(ornament, new BattleCameraControl(), EffectManager.Instance, BattleUIManager.Instance, new UnitViewFactory(ornament, debugViews));
    }
}

/// <summary>Optional debug views for battles, implemented by the application.</summary>
public interface IBattleDebugViews
{
    void ShowEditor();
    void ShowDebugAttributes(BattleHero hero);
    void ShowAttackBox(in FBox3 box, bool isProjectile);
}
