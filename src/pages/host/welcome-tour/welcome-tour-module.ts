/*
 * Maps its empty path to the tour, so the parent route sets the address.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { WelcomeTourComponent } from './welcome-tour';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: WelcomeTourComponent }])] })
export class WelcomeTourModule {}
