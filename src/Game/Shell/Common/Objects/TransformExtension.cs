namespace Frameward.Game.Shell.Common;

/// <summary>Helper functions for the transform of an object.</summary>
public static class TransformExtension
{
    /// <summary>Moves the object to another parent. Keeps its local transform, or resets it if `isReset` is true.</summary>
    public static void ResetParent(this SceneObject trans, SceneObject? parent, bool isReset)
    {
        trans.SetParent(parent);
        if (isReset)
            trans.ResetTransform();
    }

    public static void Reset(this SceneObject trans) => trans.ResetTransform();

    public static void SetLocalPosX(this SceneObject trans, float x) => trans.Position = new Vec3(x, trans.Position.Y, trans.Position.Z);

    public static void SetLocalPosY(this SceneObject trans, float y) => trans.Position = new Vec3(trans.Position.X, y, trans.Position.Z);

    public static void SetLocalPosZ(this SceneObject trans, float z) => trans.Position = new Vec3(trans.Position.X, trans.Position.Y, z);

    public static void SetLocalEulerX(this SceneObject trans, float x) => trans.EulerAngles = new Vec3(x, trans.EulerAngles.Y, trans.EulerAngles.Z);

    public static void SetLocalEulerY(this SceneObject trans, float y) => trans.EulerAngles = new Vec3(trans.EulerAngles.X, y, trans.EulerAngles.Z);

    public static void SetLocalEulerZ(this SceneObject trans, float z) => trans.EulerAngles = new Vec3(trans.EulerAngles.X, trans.EulerAngles.Y, z);

    public static void SetScaleX(this SceneObject? trans, float x)
    {
        if (trans.Exists())
            trans.Scale = new Vec3(x, trans.Scale.Y, trans.Scale.Z);
    }

    public static void SetScaleY(this SceneObject? trans, float y)
    {
        if (trans.Exists())
            trans.Scale = new Vec3(trans.Scale.X, y, trans.Scale.Z);
    }

    public static void SetScaleZ(this SceneObject? trans, float z)
    {
        if (trans.Exists())
            trans.Scale = new Vec3(trans.Scale.X, trans.Scale.Y, z);
    }

    /// <summary>
    /// Searches an object and its descendants for an active object with the given name. Always returns null if the object has no children, even if the object
    /// itself matches.
    /// </summary>
    public static SceneObject? GetChildWithName(this SceneObject? trans, string? name) =>
        string.IsNullOrEmpty(name) || !trans.Exists() || trans.Children.Count == 0 ? null : FindActiveByName(trans, name);

    private static SceneObject? FindActiveByName(SceneObject trans, string name)
    {
        if (!trans.ActiveInScene)
            return null;
        if (trans.Name == name)
            return trans;
        for (int i = 0; i < trans.Children.Count; i++)
        {
            if (FindActiveByName(trans.Children[i], name) is { } found)
                return found;
        }
        return null;
    }
}
