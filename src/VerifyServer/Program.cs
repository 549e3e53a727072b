Console.Error.WriteLine("The verification server is not built yet.");
return 1;
