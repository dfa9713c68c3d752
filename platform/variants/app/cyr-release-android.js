// The phone build. The platform says which phone it plays.
ExternalConfig.systemType = phoneSystem;
