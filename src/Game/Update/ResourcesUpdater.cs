namespace Frameward.Game.Update;

public partial class ResourcesUpdater : Component
{
    public enum ResState
    {
        None = 0,
        NeedMove = 1,
        NeedUpdate = 2,
    }
    public enum ErrorState
    {
        MaxError = -1,
        None = 0,
        ServerRVLError = 1,
        LocalRVLError = 2,
        WriteFileError = 3,
        DeleteFileError = 4,
        FileMD5InValid = 5,
        NetError = 6,
    }
    public enum SilentState
    {
        None = 0,
        DownLoadFinish = 1,
        UnZipFinish = 2,
        UpLoaclRVLFinish = 3,
        UpServerRVLFinish = 4,
        GetRewardFinish = 5,
    }
}

public delegate void UpdateStateDelegate();

public delegate void CheckUpdateDelegate(ResourcesUpdater.ResState state);

public delegate void UpdateErrorDelegate(ResourcesUpdater.ErrorState state);
