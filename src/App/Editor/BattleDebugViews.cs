using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.App.Editor;

/// <summary>Provides the battle with access to the editor and the debug views.</summary>
internal sealed class BattleDebugViews : IBattleDebugViews
{
    public void ShowEditor() => BattleEditorView.Show();

    public void ShowDebugAttributes(BattleHero hero)
    {
        if (GameUtil.BATTLE_EDITOR)
            hero.Avatar.m_RootTransform?.GetOrAdd<UnitPropertyDebug>().ResetData(hero);
    }

    public void ShowAttackBox(in FBox3 box, bool isProjectile) => HitBoxOverlay.Current?.AddAttackBox(box, isProjectile);
}
