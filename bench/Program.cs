using BenchmarkDotNet.Running;

if (args is ["verification", var published])
    VerificationFigures.Print(published);
else
    BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);
