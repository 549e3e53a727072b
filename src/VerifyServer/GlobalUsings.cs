global using Frameward.VerifyServer;
